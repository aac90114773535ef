/*
 * Checks how scene objects register with the interface service, as elements found by id and as
 * reserved areas of the screen. Each test puts a new UIService into CoreServices, from where the
 * components take it. Objects are then created, moved, switched off and destroyed, and the service
 * is asked what it still knows. Some changes count at once, others after a frame.
 */
using Corvel.QZB.UI;
using Corvel.UI;

namespace Corvel.Game.Tests.Effects;

public sealed class InterfaceTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The smallest element that can be registered. Its events ignore their subscribers, since
    /// nothing here is ever shown or hidden.
    /// </summary>
    sealed class Element : Component, IUIElement
    {
        public string ID => "Lamp";
        public event Action<IShowable>? Shown
        {
            add { }
            remove { }
        }
        public event Action<IHideable>? Hidden
        {
            add { }
            remove { }
        }

        public void Show() { }

        public void Hide() { }
    }

    [Fact]
    public void An_element_is_known_once_there_is_a_service()
    {
        var thing = new SceneObject("Lamp", typeof(Element), typeof(UIElementSetup));
        // Three frames pass without a service. The setup has to keep trying, as the element must
        // be found soon after one is set.
        host.Frames(3);
        var service = new UIService();
        CoreServices.Set<IUIService>(service);
        host.Frames(2);
        // The id is "Lamp", so the lookup does not depend on upper and lower case.
        Assert.Same(thing.Get<Element>(), service.Get("lamp"));
        EngineObject.Destroy(thing);
        host.Frame();
        Assert.Null(service.Get("Lamp"));
    }

    [Fact]
    public void A_place_on_the_screen_is_kept_free_where_its_box_is()
    {
        var service = new UIService();
        CoreServices.Set<IUIService>(service);
        // Writes each reservation as its key, left edge, lower edge, width and height. No
        // reservations give an empty text.
        string Taken() =>
            string.Join(
                " ",
                service.GetScreenSpaceReservations().Select(r => $"{r.ID}:{r.Area.X},{r.Area.Y},{r.Area.Width},{r.Area.Height}")
            );
        string root = Path.Combine(host.DataFolder, "content");
        Directory.CreateDirectory(root);
        File.WriteAllText(
            Path.Combine(root, "Bar.template.xml"),
            "<object name='Bar'><FlatBox Size='100,40'/><UIOccupyArea _occupyArea='#Bar' _occupyAreaKey='A'/></object>"
        );
        Assets.AddRoot(root);
        var area = EngineObject.Copy(Assets.ByPath<SceneObject>("Bar")!).Get<UIOccupyArea>()!;
        Assert.Equal("A:-50,-20,100,40", Taken());
        // The box of 100 by 40 is centred on its object, so its corner lies at 200 - 50 = 150 and
        // 10 - 20 = -10.
        area.Transform.Position = new Vector3(200, 10);
        host.Frame();
        Assert.Equal("A:150,-10,100,40", Taken());
        // A new key replaces the old reservation at once, with no frame in between.
        area.OccupyAreaKey = "B";
        Assert.Equal("B:150,-10,100,40", Taken());
        area.Owner.Active = false;
        // Changing the key while the object is inactive must not reserve anything.
        area.OccupyAreaKey = "C";
        Assert.Equal("", Taken());
        area.Owner.Active = true;
        // The box goes before its owner, so the reservation has to be given up even when there is
        // no box left to measure.
        EngineObject.Destroy(area.Get<FlatBox>()!);
        host.Frame();
        EngineObject.Destroy(area.Owner);
        host.Frame();
        Assert.Equal("", Taken());
    }
}
