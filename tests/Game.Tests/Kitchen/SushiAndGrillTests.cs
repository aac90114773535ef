/*
 * Checks the grill button, the sushi slices, the pot and two step views. The kitchen makes the
 * components through Thing, and small subclasses open protected methods for pressing, pouring and
 * dropping. Grill and slices work over time, so those tests let seconds pass between calls; the
 * pot and the views answer at once. The view tests build a recipe step from a bare element and
 * read its AddedItems as the result.
 */
using System.Xml.Linq;
using Corvel.QZB;
using Corvel.QZB.GameEvents;
using Corvel.UI.Scrollers;
using QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class SushiAndGrillTests : IDisposable
{
    readonly Recipes.Kitchen kitchen = new(k =>
        k.Write(
            "Prefabs/GameScene/FoodColoringIngredientObject/SushiFoodColoring.template.xml",
            "<object name='SushiFoodColoring'><ColorRampFoodColoringIngredientObject/></object>"
        )
    );

    public void Dispose() => kitchen.Dispose();

    sealed class HotGrill : Grill
    {
        public void Press() => OnButtonDown();

        public void LetGo() => OnButtonReleased();
    }

    /// <summary>
    /// The ratio is the time held divided by 4 seconds: 2.8 / 4 = 0.7. The food becomes cooked
    /// between 0.5 and 0.7 and burned between 0.7 and 0.92, and that decides the state after
    /// letting go.
    /// </summary>
    [
        Theory,
        InlineData(2, 0.5f, false, false, PushButtonApplianceTool.State.Normal),
        InlineData(2.8f, 0.7f, true, false, PushButtonApplianceTool.State.Finished),
        InlineData(3.7f, 0.92f, true, true, PushButtonApplianceTool.State.WaitingForReset)
    ]
    public void A_grill_tells_how_far_the_food_is(float held, float ratio, bool cooked, bool burned, PushButtonApplianceTool.State ends)
    {
        (float Ratio, bool Cooked, bool Burned) last = default;
        // The variable changes through the event alone, so the values after Reset prove that Reset
        // sends one too.
        GameEventDispatcher.AddEventHandler<CookableRatioUpdate>(e => last = (e.Ratio, e.IsCooked, e.IsBurned));
        var grill = kitchen.Thing<HotGrill>("Grill");
        grill.Init(null);
        kitchen.Host.Frame();
        grill.Press();
        kitchen.Host.Seconds(held);
        Assert.Equal((cooked, burned), (last.Cooked, last.Burned));
        Assert.Equal(ratio, last.Ratio, 0.02f);
        grill.LetGo();
        kitchen.Host.Frame();
        Assert.Equal(ends, grill.CurrentState);
        grill.Reset();
        Assert.Equal((0, false, false), last);
    }

    [Fact]
    public void Who_taps_until_it_is_green_and_waits_has_done_it()
    {
        var grill = kitchen.Thing<HotGrill>("Grill");
        grill.Init(null);
        // Ends only if the ratio outlives a release; were it to fall back to 0, taps of 0.1
        // seconds would go on for ever.
        while (grill.CurrentState == PushButtonApplianceTool.State.Normal)
        {
            grill.Press();
            kitchen.Host.Seconds(0.1f);
            grill.LetGo();
        }
        kitchen.Host.Seconds(0.3f);
        // Left alone, the grill reaches Ok within 0.3 seconds and ChangeStep within another 0.4.
        Assert.Equal(PushButtonApplianceTool.State.Ok, grill.CurrentState);
        kitchen.Host.Seconds(0.4f);
        Assert.Equal(PushButtonApplianceTool.State.ChangeStep, grill.CurrentState);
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
        TestHost.Author(manager, "_draggableItems", new List<SushiDraggableItem> { carriers[0], carriers[1], Carrier(200) }); // one stays empty
        var left = new List<int>();
        manager.OnItemListUpdated += (_, count) => left.Add(count);
        kitchen.Host.Frame();
        manager.MovePiecesToManager(Array.ConvertAll(slices, static slice => slice.Transform));
        manager.Initialize();
        manager.SetAnchorTarget(plate);
        foreach (var carrier in carriers)
        {
            Assert.True(carrier.OnTouchBegan(default));
            // The plate covers 100 to 500 in height and -200 to 200 across, so this point lies on
            // it.
            carrier.Transform.Position = new Vector3(100, 200);
            carrier.OnTouchEnded(default);
            // Once dropped on the plate, a carrier cannot be picked up again.
            Assert.False(carrier.DraggableCollider!.Enabled);
        }
        // No time has passed, yet one slice is down: the second release ends the first one's
        // flight, while the second still flies.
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
        // The colour is carried by the ramp index and not by an ingredient, so the list stays
        // empty and the tint white.
        Assert.Empty(pot.FoodColoringIngredients);
        Assert.Equal(Color.White, pot.GetAverageTint());
    }

    sealed class Thermoses : ThermosSelectionBowlTransferStepView
    {
        public void Begin(RecipeItem pot)
        {
            m_RecipeStep = new ThermosSelectionBowlTransferRecipeStep(new XElement("ThermosSelectionBowlTransfer"));
            m_TransferItem = pot;
            m_StepState = eStepState.GOING_TO_PREVIOUS;
        }

        public void Pour() => OnTransferOver();
    }

    [Fact]
    public void The_pot_can_be_taken_once_a_thermos_is_chosen_and_the_last_choice_counts()
    {
        var pot = kitchen.Thing<Bowl>("Pot");
        var touched = pot.Owner.Add<BoxShape>();
        touched.Enabled = false;
        var view = kitchen.Thing<Thermoses>("Step");
        view.Begin(pot);
        var place = kitchen.Thing<ItemContainer>("Place");
        place.ItemID = "Thermos1";
        view.OnItemTouchDrag(place);
        // Dragging a thermos is not yet a choice; a tap or a drop is.
        Assert.False(touched.Enabled);
        view.OnItemTouchTap(place);
        Assert.True(touched.Enabled);
        place.ItemID = "Thermos2";
        view.OnItemTouchDrop(place);
        view.Pour();
        // The second choice replaces Thermos1 instead of joining it.
        Assert.Equal(["Thermos2"], view.RecipeStep!.AddedItems.Keys);
    }

    sealed class Colours : SushiFoodColoringStepView
    {
        public void Begin(Bowl pot)
        {
            m_Bowl = pot;
            m_RecipeStep = new AddSushiFoodColoringRecipeStep(new XElement("AddSushiFoodColoring"));
        }

        public void Drop() => AddFoodColoring();
    }

    [Fact]
    public void A_drop_colours_rice_and_water_and_the_next_choice_clears_it()
    {
        var pot = kitchen.Thing<SushiPot>("Pot");
        var view = kitchen.Thing<Colours>("Step");
        view.Begin(pot);
        var selector = kitchen.Thing<ColorRampSelector>("Strip");
        TestHost.Author(selector, "_rampIndex", 4);
        var data = kitchen.Thing<ColorRampColorScrollDataItem>("Data");
        // The tapped place leads to its colour by way of the data item and its selector, so the 4
        // set above is what the drop applies.
        TestHost.Author(data, "_selector", selector);
        var place = kitchen.Thing<ItemContainer>("Place");
        place.ItemID = "Pink";
        place.ScrollDataItem = data;
        view.OnItemTouchTap(place);
        // The type is the food colouring's name with the chosen ItemID behind it.
        Assert.Equal("SushiFoodColoringPink", view.SelectedFoodColoringIngredient!.IngredientType);
        view.Drop();
        Assert.Equal((4, 4), (pot.RiceColorRampIndex, pot.WaterColorRampIndex));
        Assert.Empty(pot.FoodColoringIngredients);
        TestHost.Author(selector, "_rampIndex", 2);
        place.ItemID = "Blue";
        view.OnItemTouchTap(place);
        // Choosing again takes the pink out of the step before the new drop is made.
        Assert.Empty(view.RecipeStep!.AddedItems);
        view.Drop();
        Assert.Equal((2, "SushiFoodColoringBlue"), (pot.RiceColorRampIndex, string.Join(' ', view.RecipeStep.AddedItems.Keys)));
    }
}
