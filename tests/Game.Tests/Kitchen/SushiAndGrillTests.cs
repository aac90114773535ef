using System.Reflection;
using Corvel.QZB;
using Corvel.QZB.GameEvents;

namespace Corvel.Game.Tests.Kitchen;

public sealed class SushiAndGrillTests : IDisposable
{
    readonly Recipes.Kitchen kitchen = new();
    public void Dispose() => kitchen.Dispose();

    sealed class HotGrill : Grill
    {
        public void Press() => OnButtonDown();
        public void LetGo() => OnButtonReleased();
    }

    static void Author(object thing, string field, object value) => thing.GetType().GetField(field, BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(thing, value);

    [Theory, InlineData(2.8f, true, false, PushButtonApplianceTool.State.Finished), InlineData(3.7f, true, true, PushButtonApplianceTool.State.WaitingForReset)]
    public void A_grill_tells_how_far_the_food_is(float held, bool cooked, bool burned, PushButtonApplianceTool.State ends)
    {
        (float Ratio, bool Cooked, bool Burned) last = default;
        GameEventDispatcher.AddEventHandler<CookableRatioUpdate>(e => last = (e.Ratio, e.IsCooked, e.IsBurned));
        var grill = kitchen.Thing<HotGrill>("Grill");
        grill.Init(null);
        kitchen.Host.Frame();
        grill.Press();
        kitchen.Host.Seconds(held);
        Assert.Equal((cooked, burned), (last.Cooked, last.Burned));
        Assert.Equal(held / 4, last.Ratio, 0.02f);
        grill.LetGo();
        kitchen.Host.Frame();
        Assert.Equal(ends, grill.CurrentState);
        grill.Reset();
        Assert.Equal((0, false, false), last);
    }

    [Fact]
    public void Slices_land_one_by_one_and_a_second_hurries_the_first()
    {
        SushiDraggableItem Carrier(float x) => kitchen.Thing<SushiDraggableItem>("Carrier", c =>
        {
            c.Owner.Add<FlatBox>().Size = new Vector2(50, 50);
            c.Transform.Position = new Vector3(x, 0);
        });
        var carriers = new List<SushiDraggableItem> { Carrier(0), Carrier(100) };
        var slices = new[] { kitchen.Thing<SushiPiece>("Slice"), kitchen.Thing<SushiPiece>("Slice") };
        var plate = kitchen.Thing<FlatBox>("Plate", p => (p.Size, p.Transform.Position) = (new Vector2(400, 400), new Vector3(0, 300)));
        var manager = kitchen.Thing<SushiDraggableItemManager>("Manager");
        Author(manager, "_draggableItems", new List<SushiDraggableItem>(carriers));
        var left = new List<int>();
        manager.OnItemListUpdated += left.Add;
        kitchen.Host.Frame();
        manager.MovePiecesToManager(slices);
        manager.Initialize();
        manager.SetAnchorTarget(plate);
        foreach (var carrier in carriers)
        {
            Assert.True(carrier.OnTouchBegan(default));
            carrier.Transform.Position = new Vector3(100, 200);
            carrier.OnTouchEnded(default);
            Assert.False(carrier.DraggableCollider!.Enabled);
        }
        Assert.Single(left);
        kitchen.Host.Seconds(2);
        Assert.Equal([1, 0], left);
        Assert.All(slices, s => Assert.Equal(new Vector2(0, 300), (Vector2)s.Transform.Position));
    }

    [Fact]
    public void The_pot_takes_colours_from_the_strip_and_passes_them_on()
    {
        var pot = kitchen.Thing<SushiPot>("Pot");
        var other = kitchen.Thing<SushiPot>("Other");
        kitchen.Host.Frame();
        pot.ApplyFoodColoring(3);
        other.CopyContentFrom(pot);
        Assert.Equal((3, 3), (other.RiceColorRampIndex, other.WaterColorRampIndex));
        Assert.Empty(pot.FoodColoringIngredients);
        Assert.Equal(Color.White, pot.GetAverageTint());
    }
}
