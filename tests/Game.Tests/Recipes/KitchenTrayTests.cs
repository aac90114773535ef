/*
 * Checks how things are pulled out of a scrolling tray, which of them may leave, and how items get
 * their name and colour. Make copies an inactive tray template, gives it items "i0", "i1" and so
 * on, and switches it on; Pull and Lift then play the finger, running frames so that the tray can
 * react. What is being dragged is read from the container manager and from the static
 * m_ThreadableActive, which outlives a single tray and therefore has to be cleared however a drag
 * ends. The colour tests need no tray and run on a bare TestHost.
 */
using Corvel.Cameras;
using Corvel.QZB;
using Corvel.TouchInput;
using Corvel.UI.Scrollers;
using DraggableScrollDataItem = Corvel.UI.Scrollers.Draggable.DraggableScrollDataItem;

namespace Corvel.Game.Tests.Recipes;

public sealed class KitchenTrayTests : IDisposable
{
    /// <summary>
    /// Both trays are inactive in their templates so that Make can fill them before they start.
    /// Only the first one asks whether an item is owned, so the lunch test needs no rewards
    /// service.
    /// </summary>
    readonly Kitchen kitchen = new(k =>
    {
        k.Write(
            "Tray.template.xml",
            "<object name='Tray' active='false'><Corvel.QZB.DraggableScrollItemController _checkItemOwnership='true'/></object>"
        );
        k.Write("LunchTray.template.xml", "<object name='LunchTray' active='false'><LunchboxDraggableScrollItemController/></object>");
        k.Write("Food/Bun.template.xml", "<object name='Bun'><BoxShape Size='10 10 1'/></object>");
    });

    public void Dispose() => kitchen.Dispose();

    /// <summary>
    /// Naming the interface again lets this IsItemOwned answer calls made through IRewardsService,
    /// while the other members still come from the base class. Names must match exactly.
    /// </summary>
    sealed class Owned(params string[] items) : RewardsService, IRewardsService
    {
        bool IRewardsService.IsItemOwned(string item) => items.Contains(item);
    }

    DraggableScrollItemController Make<TManager>(int items = 3, string template = "Tray")
        where TManager : DraggableItemContainerManager
    {
        (kitchen.Camera.OrthographicSize, kitchen.Camera.Transform.Position) = (384, new Vector3(0, 0, -500));
        TouchManager.PrewarmInstance();
        TouchManager.Instance.AddCamera(kitchen.Camera);
        var tray = EngineObject.Copy(Assets.ByPath<SceneObject>(template)!).Get<DraggableScrollItemController>()!;
        var data = new SceneObject("Data", tray.Owner).Add<ScrollData>();
        for (int i = 0; i < items; i++)
        {
            var item = new SceneObject("00" + i, data.Owner).Add<DraggableScrollDataItem>();
            (item.ItemID, item.ToBeDisplayed) = ("i" + i, new SceneObject("picture", item.Owner));
            item.ToBeDisplayed.Add<BoxShape>().Size = new Vector3(100, 100, 1);
            _ = new SceneObject("part", item.ToBeDisplayed);
        }
        Transform Point(float x)
        {
            var p = new SceneObject("p", tray.Owner).Transform;
            p.LocalPosition = new Vector3(x, 0);
            return p;
        }
        (tray.BeginClippingPoint, tray.EndClippingPoint, tray.InitialScrollData, tray.FixedPadding, tray.LayerMask) = (
            Point(-400),
            Point(400),
            data,
            20,
            "UI"
        );
        tray.ItemContainersManager = new SceneObject("Places", tray.Owner).Add<TManager>();
        // Last, because the tray reads its data, clipping points and manager once it is active.
        // After the two frames ItemContainers is filled, and callers use it straight away.
        tray.Owner.Active = true;
        kitchen.Host.Frames(2);
        return tray;
    }

    void Pull(int finger, SceneObject place, float up)
    {
        var at = new Vector2(Window.Width / 2f + place.Transform.Position.X, Window.Height / 2f + place.Transform.Position.Y);
        // The press gets a frame of its own, so that the move is seen as a drag from the item and
        // not as part of the press.
        Inputs.ReportDown(finger, at);
        kitchen.Host.Frame();
        Inputs.ReportMove(finger, at + new Vector2(0, up));
        kitchen.Host.Frame();
    }

    void Lift(int finger)
    {
        // The finger goes up at a fixed point, wherever it was before; the frames let the drop and
        // the refilling of the tray happen.
        Inputs.ReportUp(finger, new Vector2(500, 700));
        kitchen.Host.Frames(2);
    }

    [Fact]
    public void One_thing_at_a_time_leaves_the_trays()
    {
        CoreServices.Set<IRewardsService>(new Owned("i0", "i1", "i2"));
        var tray = Make<DraggableItemContainerManager>();
        var manager = (DraggableItemContainerManager)tray.ItemContainersManager!;
        // Exactly 30 pixels are not enough to take a thing out, 30.5 are.
        Pull(1, tray.ItemContainers[0], 30);
        Assert.False(DraggableItemContainer.m_ThreadableActive);
        Lift(1);
        var first = tray.ItemContainers[0];
        Pull(1, first, 30.5f);
        Assert.Same(first, manager.CurrentDraggableItemContainer);
        // A second finger, though pulled far enough, neither takes over the drag nor ends it when
        // it is lifted.
        Pull(2, tray.ItemContainers[2], 200);
        Assert.Same(first, manager.CurrentDraggableItemContainer);
        Lift(2);
        Assert.True(DraggableItemContainer.m_ThreadableActive);
        // The container disappears without a release or a cancel, and must still clear the static
        // flag, or no other thing could leave a tray afterwards.
        EngineObject.DestroyNow(first); // in the middle of its way
        Assert.False(DraggableItemContainer.m_ThreadableActive);
        // Finger 1 is still down from the destroyed drag and has to go up before it can pull the
        // third thing.
        Lift(1);
        var third = tray.ItemContainers[2];
        Pull(1, third, 200);
        Assert.Same(third, manager.CurrentDraggableItemContainer);
        third.Get<DraggableItemContainer>()!.CancelDragging();
        kitchen.Host.Frame();
        Assert.True(third.IsDestroyed && !DraggableItemContainer.m_ThreadableActive);
        // Two things have left and been destroyed, yet the tray is full again: each was replaced.
        Assert.Equal(3, tray.ItemContainers.Count);
    }

    [Fact]
    public void What_is_pulled_out_of_the_lunch_tray_loses_its_sparkles()
    {
        var tray = Make<DraggableItemContainerManager>(template: "LunchTray");
        var first = tray.ItemContainers[0];
        // Added to the container itself, so it would travel along; only the particles are
        // destroyed, while the container goes on being dragged.
        var sparkles = new SceneObject("Sparkles", first).Add<Particles>();
        Pull(1, first, 200);
        Assert.Same(first, ((DraggableItemContainerManager)tray.ItemContainersManager!).CurrentDraggableItemContainer);
        Assert.True(sparkles.IsDestroyed);
        Lift(1);
        Assert.Equal(3, tray.ItemContainers.Count);
    }

    [Fact]
    public void What_the_child_has_not_earned_stays_in_the_tray()
    {
        CoreServices.Set<IRewardsService>(new Owned("i1"));
        var tray = Make<CenteredTrayDraggableItemContainerManager>();
        var manager = (DraggableItemContainerManager)tray.ItemContainersManager!;
        // "i0" is not owned, so even a pull far beyond the threshold starts no drag.
        Pull(1, tray.ItemContainers[0], 200);
        Assert.Null(manager.CurrentDraggableItemContainer);
        Lift(1);
        var owned = tray.ItemContainers[1];
        owned.Add<ItemSelectedHover>();
        kitchen.Host.Seconds(0.2f);
        Pull(1, owned, 200);
        Assert.Same(owned, manager.CurrentDraggableItemContainer);
        // 250 pixels above the middle of the window must put the thing at world y 250: it follows
        // the finger, and the hover is removed so that it cannot interfere.
        Inputs.ReportMove(1, new Vector2(Window.Width / 2f, Window.Height / 2f + 250));
        kitchen.Host.Frame();
        Assert.Equal((null, 250f), (owned.Get<ItemSelectedHover>(), MathF.Round(owned.Transform.Position.Y)));
        // Index 1 now holds the replacement, whose picture must be on the tray's own layer again.
        Assert.Equal(Layers.ByName("UI"), tray.ItemContainers[1].GetInChildren<BoxShape>()!.Owner.Layer);
        Lift(1);
        // Let go where nothing takes it, the thing is destroyed instead of going back.
        Assert.True(owned.IsDestroyed);
    }

    [Fact]
    public void Dropped_things_are_named_like_what_they_are()
    {
        var assets = kitchen.Thing<LunchboxScrollItemAssetManager>("ScrollItemAssetManager");
        assets.PrefabPath = "Food";
        assets.UseDefaultLoadDropItem = false;
        kitchen.Host.Frame();
        // "Bun" is looked up below PrefabPath, as Food/Bun, and the result carries the plain name.
        // An unknown name gives null, not an exception.
        Assert.Equal("Bun", ScrollItemAssetManager.Instance.LoadDropItem("Bun")!.Name);
        Assert.Null(ScrollItemAssetManager.Instance.LoadDropItem("Nothing"));
    }
}

public sealed class ColourItemTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The colour may be the whole name, its beginning or its end. Null stands for a name without a
    /// colour, where the item keeps the one it had.
    /// </summary>
    [Theory]
    [InlineData("Blue", "Blue")]
    [InlineData("BlueGlitter", "Blue")]
    [InlineData("FoodColoringBlue", "Blue")]
    [InlineData("Nothing", null)]
    public void A_colour_is_found_by_the_things_name(string id, string? colour)
    {
        var item = new SceneObject("Item").Add<ColorScrollDataItem>();
        // Read before the ID is set, since the frames below may replace it.
        var own = item.MainColor;
        item.ItemID = id;
        host.Frames(2);
        Assert.True(item.IsDataInitialized);
        Assert.Equal(colour is null ? own : GameConstants.GAME_COLORS[colour].m_ColourBase, item.MainColor);
    }
}
