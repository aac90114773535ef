/*
 * Interrupts the player at awkward moments, by turning back, letting go, or using a second finger,
 * and checks that the game goes on and that things are whole and in place. Open jumps to a named
 * step of one of the game's recipes and waits until its view has settled. A script then brings
 * about the critical moment, so its short waits and drag times are part of the test. Some tests
 * end with a wait or touch and have no assertion after it; there the script itself is the check.
 */
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

/// <summary>What a child does in the middle of something must not keep it there.</summary>
public sealed class StuckTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The two seconds after the view let its entrance finish, so the times in a test count from a
    /// quiet scene.
    /// </summary>
    void Open(string recipe, string step, string view)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view {view} within 20\nwait 2");
    }

    /// <summary>
    /// The column full names a bowl that needs contents before it can be poured, or is empty. The
    /// column middle is an action that is broken off: the pause button is touched directly after
    /// it.
    /// </summary>
    [Theory]
    [InlineData("Cupcake", "Pour", "BOWL_TRANSFER", "TransferCupcakePot", "drag TransferCupcakePot to MuffinPlate\nwait 1")]
    [InlineData("Soup", "Broth", "ADD_INGREDIENTS", "", "drag Salt/Handle to SoupPot\nwait 1.6\ntouch Salt/Handle")]
    [InlineData("Cake", "Batter", "ADD_INGREDIENTS", "", "drag Egg/Handle to CakeBowl\nwait 1.2\ntouch Egg/Handle")]
    [InlineData("Sandwich", "Pesto", "ADD_INGREDIENTS", "", "drag OliveOil/Handle to PestoJar\nwait 1")]
    public void Whoever_turns_back_in_the_middle_of_it_gets_back(string recipe, string step, string view, string full, string middle)
    {
        Open(recipe, step, view);
        int begun = RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex;
        // The step is entered without those before it, so the pot gets its contents here.
        if (full.Length > 0)
            ((Bowl)RecipeManager.Instance.BowlsInRecipe![full]).AddIngredient("Milk", 500, true);
        game.Host.Play($"{middle}\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back");
        // A lower index alone is not enough, as it may change while the views are still moving;
        // the flow must also be idle with its view open. Without a current step the comparison
        // with null is false, and the wait goes on.
        Assert.True(
            game.Host.Until(
                () =>
                    RecipeManager.Instance.GetCurrentRecipeStep()?.StepIndex < begun
                    && FlowManager.Instance is { IsBusy: false, CurrentView.State: ViewStateId.Opened },
                20
            )
        );
    }

    [Theory]
    [InlineData("Cake", "Butter", "ADD_INGREDIENTS", "CakeBowl")]
    [InlineData("Soup", "Broth", "ADD_INGREDIENTS", "SoupPot")]
    [InlineData("Sandwich", "Pesto", "ADD_INGREDIENTS", "PestoJar")]
    public void A_bowl_that_is_not_poured_stays_where_it_stands(string recipe, string step, string view, string bowl)
    {
        Open(recipe, step, view);
        var place = RecipeManager.Instance.BowlsInRecipe![bowl].Transform;
        var before = place.Position;
        // A fast pull upwards of 0.3 seconds. Half a second later the bowl must be at exactly the
        // same place.
        game.Host.Play($"drag {bowl} 0,-40 to 10,760 in 0.3\nwait 0.5");
        Assert.Equal(before, place.Position);
    }

    [Theory]
    [InlineData("Milkshake", "Blend", "MilkshakeJar")]
    [InlineData("Sandwich", "Blend", "PestoJar")]
    public void A_jar_on_its_way_to_the_blender_is_not_lost_when_the_child_leaves(string recipe, string step, string jar)
    {
        Open(recipe, step, "APPLIANCE_MENU");
        // The pause comes 0.9 seconds after the blender appears, while the jar is still on its way
        // to it.
        game.Host.Play(
            "touch ApplianceButton\nwait object ManualBlender\nwait 0.9\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back\nwait view ADD_INGREDIENTS within 15\nwait 2"
        );
        // The jar must have survived and be visible, not merely be listed among the bowls.
        Assert.True(RecipeManager.Instance.BowlsInRecipe![jar] is { IsDestroyed: false, Owner.ActiveInScene: true });
    }

    [Fact]
    public void Who_rubs_the_grater_beside_the_cheese_gets_on()
    {
        CookingGame.Open("Pizza", "CheeseGrating");
        // Each stroke goes from 170 right of the grater's centre to 130 left of it, 300 in all.
        // Three must be enough for the next view to come within 5 seconds.
        game.Host.Play(
            """
            wait view CHEESE_GRATING within 20
            wait 2
            repeat 3
            drag Grater +170,0 to Grater -130,0
            wait 0.5
            end
            wait view DROP_INGREDIENTS within 5
            """
        );
    }

    [Fact]
    public void Who_goes_back_from_burnt_buns_sees_no_flash_on_the_way()
    {
        Open("Burger", "GrillBuns", "GRILL_BUNS");
        game.Host.Play("hold BasicGrill/Button for 4.2\nwait 0.1\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 0.7\ntouch Panel/Back");
        // Makes sure that the buns are really burnt; otherwise the missing flash below would prove
        // nothing.
        Assert.Equal(PushButtonApplianceTool.State.WaitingForReset, SceneObject.FindFirst<Grill>()!.CurrentState);
        var flash = SceneObject.FindFirst<BakingFlash>()!;
        // Watches for two seconds, and one sight of the enabled flash fails the test. An asset
        // that is null or destroyed counts as no flash.
        Assert.False(game.Host.Until(() => flash.m_FlashAsset is { IsDestroyed: false, Enabled: true }, 2));
    }

    [Fact]
    public void Cups_that_are_exchanged_while_two_of_them_fall_into_holes_do_not_end_the_game()
    {
        Open("Cupcake", "Cups", "ADD_ONE_TO_MANY_ANCHORS");
        // Lines with "and" run together with the one before, so the stack is exchanged while two
        // cups are falling. These two and the four that follow fill the six holes, which leads to
        // the next view.
        game.Host.Play(
            """
            touch ItemContainer2
            wait 2
            drag StarsCup/Paper1 to Hole1 in 0.2
            and drag StarsCup/Paper2 to Hole2 in 0.2
            and touch ItemContainer1
            wait object StripesCup
            wait 1.5
            drag StripesCup/Paper1 to Hole3
            drag StripesCup/Paper2 to Hole4
            drag StripesCup/Paper3 to Hole5
            drag StripesCup/Paper4 to Hole6
            wait view BOWL_TRANSFER within 15
            """
        );
    }

    [Theory, InlineData(0.1f), InlineData(2)]
    public void Whenever_a_cup_that_is_pulled_out_of_the_tray_is_let_go_the_stack_has_all_of_its_cups(float after)
    {
        Open("Cupcake", "Cups", "ADD_ONE_TO_MANY_ANCHORS");
        // Twenty drags of 30 to 49 frames, about 0.5 to 0.82 seconds, let the release fall on a
        // different frame each time. With after at 0.1 the first stack is still arriving, with 2
        // it stands.
        for (int frames = 30; frames < 50; frames++) // the other stack comes within them
        {
            game.Host.Play($"touch ItemContainer2\nwait {after}\ndrag ItemContainer1 to 700,200 in {frames / 60f}\nwait 2");
            var cups = SceneObject.FindAll<MuffinCupDraggableItem>();
            // Compared as a pair, so a failure shows both the number of cups and whether all are
            // visible.
            Assert.Equal((6, true), (cups.Count, cups.TrueForAll(cup => cup.Get<CorvelSprite>()!.MeshRenderer!.Enabled)));
        }
    }

    [Fact]
    public void A_cup_that_is_pulled_out_of_the_tray_while_others_come_lands_in_its_own_colour()
    {
        Open("Cupcake", "Cups", "ADD_ONE_TO_MANY_ANCHORS");
        // The second stack is asked for 0.1 seconds after the first. The plate must take the kind
        // of the pulled cup, and six cups in all mean that the first stack is gone.
        game.Host.Play("touch ItemContainer2\nwait 0.1\ndrag ItemContainer1 to Hole1 in 0.2\nwait 3");
        Assert.Equal("StripesCup", ((MuffinPlate)RecipeManager.Instance.BowlsInRecipe!["MuffinPlate"]).MuffinCupPrefix);
        Assert.Equal(6, SceneObject.FindAll<MuffinCupDraggableItem>().Count);
    }

    [Fact]
    public void A_cup_that_is_pulled_out_of_the_tray_again_after_the_finger_lost_it_is_missing_in_the_stack()
    {
        Open("Cupcake", "Cups", "ADD_ONE_TO_MANY_ANCHORS");
        game.Host.Play("touch ItemContainer1\nwait 2");
        var tray = TouchScript.PlaceOf(SceneObject.Find("ItemContainer1")!)!.Value;
        // The second round, with another finger, repeats the pull after the first touch was
        // cancelled.
        foreach (int finger in (int[])[1, 2])
        {
            Inputs.ReportDown(finger, tray);
            game.Host.Frames(2);
            Inputs.ReportMove(finger, tray - new Vector2(200, 0));
            game.Host.Frames(10);
            // The pulled cup is hidden in the stack while the finger carries it, which leaves 5 of
            // 6 visible.
            Assert.Equal(5, SceneObject.FindAll<MuffinCupDraggableItem>().Count(cup => cup.Get<CorvelSprite>()!.MeshRenderer!.Enabled));
            // Takes the touch away while the finger is still down, so the lift that follows
            // belongs to a touch already lost. The second after it lets the stack recover.
            Corvel.TouchInput.TouchManager.Instance.CancelAllTouches();
            Inputs.ReportUp(finger, tray);
            game.Host.Seconds(1);
        }
    }

    [Fact]
    public void What_was_pulled_out_of_the_tray_stands_there_in_its_whole_size()
    {
        Open("Cupcake", "Cups", "ADD_ONE_TO_MANY_ANCHORS");
        game.Host.Play("drag ItemContainer1 to Hole1\nwait 1");
        // Touching may change the size of a place in the tray, so after a second each one must be
        // back at a scale of exactly one.
        Assert.All(SceneObject.FindAll<UI.Scrollers.ItemContainer>(), static place =>
            Assert.Equal(Vector3.One, place.Transform.LocalScale)
        );
    }

    [Fact]
    public void What_a_hand_rests_on_while_the_other_one_scrolls_the_tray_gets_its_whole_size_back()
    {
        Open("Pizza", "Toppings", "DYNAMIC_INGREDIENT_CUTTING");
        // One finger rests for 0.3 seconds while the other scrolls for 0.2, so the resting one
        // lifts last, after the tray has moved.
        game.Host.Play("hold 948,500 for 0.3\nand drag 948,300 to 948,350 in 0.2\nwait 1");
        Assert.All(SceneObject.FindAll<UI.Scrollers.ItemContainer>(), static place =>
            Assert.Equal(Vector3.One, place.Transform.LocalScale)
        );
    }

    [Fact]
    public void A_cup_that_is_touched_while_its_stack_slides_in_does_not_go_home_to_where_nobody_sees_it()
    {
        Open("Cupcake", "Cups", "ADD_ONE_TO_MANY_ANCHORS");
        // The first touch on the cup comes 0.33 seconds into the slide. The second can find the
        // cup only if it went home to a visible place.
        game.Host.Play("touch ItemContainer1\nwait 0.33\ntouch Paper1\nwait 2\ntouch Paper1");
    }

    [Fact]
    public void A_bowl_comes_back_and_keeps_its_size_however_long_the_cake_was_in_the_oven()
    {
        Open("Cake", "PourBatter", "BOWL_TRANSFER");
        var batter = (Bowl)RecipeManager.Instance.BowlsInRecipe!["CakeBowl"];
        batter.AddIngredient("Milk", 500, true);
        var bowl = batter.Transform;
        var (place, size) = (bowl.Position, bowl.LocalScale);
        // Four short pulls, each let go again. A size changed a little each time would add up and
        // show in the comparison to four decimals.
        game.Host.Play("repeat 4\ndrag CakeBowl to CakeBowl 60,-60 in 0.2\nwait 0.8\nend");
        Assert.Equal(size.X, bowl.LocalScale.X, 4);
        game.Host.Play(
            "drag CakeBowl to RawCake\nwait 1\ntouch TiltButtonContainer/Button\nwait view BAKE within 20\nwait 8\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back\nwait view BOWL_TRANSFER within 15\nwait 2"
        );
        // The bowl was poured out and put away for the oven, and must return to the place noted
        // before all of this.
        Assert.Equal(place, bowl.Position);
    }

    [Fact]
    public void Who_goes_back_from_the_oven_sees_the_tin_come_out_as_flat_as_it_was_and_grow()
    {
        Open("Cupcake", "Bake", "BAKE");
        var tin = RecipeManager.Instance.BowlsInRecipe!["MuffinPlate"].Transform;
        game.Host.Play("wait 1\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back");
        // The tin comes out flattened: its height scale must fall below 0.7 of its width, such as
        // under 0.7 for a width of 1. Once the view has settled the two must be equal again.
        Assert.True(game.Host.Until(() => tin.LocalScale.Y < 0.7f * tin.LocalScale.X, 5));
        game.Host.Play("wait view BOWL_TRANSFER within 15\nwait 1");
        Assert.Equal(tin.LocalScale.X, tin.LocalScale.Y, 4);
    }

    [Fact]
    public void Who_goes_back_for_another_plate_begins_to_ice_afresh()
    {
        // Used twice, for the first plate and for the one after turning back, so both ways into
        // the icing step are the same.
        const string takePlate = "touch ItemContainer1\nwait 1\ntouch Next/Button\nwait view CUSTOM_ICING within 15\nwait 2\n";
        Open("Cupcake", "PlateSelection", "ADD_TO_ANCHORS");
        var icing = ((Cupcake)RecipeManager.Instance.DessertsInRecipe!["Cupcake"]).m_Icing!.Evaluation!;
        game.Host.Play(takePlate + "drag Icing -130,0 to Icing +130,0");
        // Shows that the stroke left some icing; without it the 0 at the end would hold even if
        // nothing were cleared.
        Assert.True(icing.Percentage > 0);
        game.Host.Play(
            "touch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back\nwait view ADD_TO_ANCHORS within 15\nwait 2\n" + takePlate
        );
        Assert.Equal(0, icing.Percentage);
    }

    [Fact]
    public void Whoever_turns_back_from_the_quarter_of_a_sandwich_finds_all_of_it_again()
    {
        var sandwich = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/Dessert/Sandwich")!).Get<Sandwich>()!;
        // Brings the sandwich to the state that is kept as whole, before anything is cut away.
        for (int i = 0; i < 4; i++)
            sandwich.UpdateState(0);
        object whole = sandwich.State;
        var place = sandwich.Owner.Child("Food")!.Transform.LocalPosition;
        sandwich.CenterSandwichPieceOntoPlate();
        sandwich.DestroyExtraSandwichPieces();
        // Lets the destruction take effect before the state is read.
        game.Host.Frames(2);
        object quarter = sandwich.State;
        sandwich.State = quarter; // who turns back later still has it
        // A slice that is gone gives null and one that is hidden gives false; both pass, and only
        // a visible one fails.
        Assert.NotEqual(true, sandwich.TopBreadSlice!.Left.Live?.Owner.Active);
        // Setting the earlier state must bring back the destroyed slice and also undo the
        // centring, so the food is at its old local place.
        sandwich.State = whole;
        Assert.True(sandwich.TopBreadSlice.Left is { IsDestroyed: false, Owner.Active: true });
        Assert.Equal(place, sandwich.Owner.Child("Food")!.Transform.LocalPosition);
    }
}
