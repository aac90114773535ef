/*
 * Tries the hasty moves of a child at the tray, the cutting board and the mixing bowl: a second
 * finger, strokes begun too early, double taps and a pause in mid-movement. Most tests open a
 * recipe step through CookingGame, play touch scripts and then ask what lies on the board or how
 * far the cutting has come. Where two hands must overlap, or only a few frames may pass, the input
 * is reported directly and the host is moved on by hand. The waits are part of each case, since
 * they decide what is still at work when the next touch comes.
 */
using Corvel.QZB;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Play;

/// <summary>A child reaches for the next thing while the last one is still at work.</summary>
public sealed class QuickHandsTests : IDisposable
{
    const string Cut = "drag RegularKnife/Handle to {0}/Way/End in 0.1";
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Leaves the first thing from the tray on the board and the knife taken up, ready for the
    /// stroke called First.
    /// </summary>
    void OpenBoard()
    {
        CookingGame.Open("Soup", "Vegetables");
        game.Host.Play("wait object ItemContainer0 within 20\nwait 2\ntouch ItemContainer0\nwait 1\ntouch RegularKnife/Handle\nwait 0.5");
    }

    /// <summary>
    /// The tray item that is being dragged just now, or null when no hand holds one.
    /// </summary>
    static ItemContainer? InHand => SceneObject.FindAll<ItemContainer>().Find(c => c.TouchState == ItemContainerTouchStates.TouchMove);

    /// <summary>
    /// The name of the food whose slicing is enabled, without the suffix that instantiating adds,
    /// or null while the board is empty.
    /// </summary>
    static string? OnBoard => SceneObject.FindAll<SlicingSequence>().Find(food => food.Enabled)?.Name.Replace("(Clone)", "");

    /// <summary>
    /// Let go as soon as the board is cleared, the thing is not laid down and the board stays
    /// empty; let go four seconds later, it lands there as Potato.
    /// </summary>
    [Theory, InlineData(0, null), InlineData(4, "Potato")]
    public void What_a_hand_holds_stays_in_it_when_the_cut_ends_and_the_tray_closes(float wait, string? after)
    {
        OpenBoard();
        game.Host.Play(
            string.Format(Cut, "First") + "\nwait 1.5\n" + string.Format(Cut, "Second") + "\nwait 1.5\n" + string.Format(Cut, "Third")
        );
        var from = OnScreen("ItemContainer1");
        // Finger 1 pulls the item out in steps with frames between them, so that the game sees a
        // drag and not a jump. It stays down while the last cut ends.
        Inputs.ReportDown(1, from);
        game.Host.Frame();
        Inputs.ReportMove(1, from - new Vector2(300, 0));
        game.Host.Frame();
        Inputs.ReportMove(1, from - new Vector2(500, 0));
        game.Host.Seconds(0.5f);
        var held = InHand!;
        var place = held.Transform.Position;
        // Waits for the board to empty. If the held thing were destroyed the wait would end early
        // too, and the check further down would tell.
        Assert.True(game.Host.Until(() => held.IsDestroyed || OnBoard is null, 5));
        Assert.Equal(place, held.Transform.Position);
        game.Host.Seconds(wait);
        Assert.False(held.IsDestroyed);
        Inputs.ReportUp(1, from - new Vector2(500, 0));
        game.Host.Seconds(1);
        Assert.Equal(after, OnBoard);
    }

    [Fact]
    public void A_hand_that_rests_on_the_tray_while_the_other_one_cuts_takes_nothing_from_it()
    {
        OpenBoard();
        string? before = OnBoard;
        // The finger goes down and up at the same place with no move reported, so it must not
        // count as taking, even though a cut happens in between.
        Inputs.ReportDown(1, OnScreen("ItemContainer1"));
        game.Host.Seconds(1);
        game.Host.Play(string.Format(Cut, "First") + "\nwait 1.5");
        Inputs.ReportUp(1, OnScreen("ItemContainer1"));
        game.Host.Seconds(1);
        Assert.Equal(before, OnBoard);
    }

    static Vector2 OnScreen(string name) =>
        (Vector2)Corvel.Cameras.CameraManager.Instance.GUICamera!.WorldToScreen(SceneObject.Find(name)!.Transform.Position);

    [Theory]
    [InlineData("touch ItemContainer1")]
    [InlineData("drag ItemContainer1 to ItemContainer3 -500,0 in 0.1")]
    [InlineData("drag ItemContainer1 to ItemContainer3 -500,0 in 0.8")]
    public void The_next_thing_comes_however_soon_a_hand_reaches_for_it(string reach)
    {
        OpenBoard();
        // There is no wait between the two moves, so the second reaches out while the first thing
        // is still on its way. The last one asked for has to win, whether it is tapped, flung or
        // dragged slowly.
        game.Host.Play("drag ItemContainer2 to ItemContainer3 -500,0 in 0.3\n" + reach + "\nwait 1");
        Assert.Equal("Potato", OnBoard);
    }

    [Theory, InlineData("Soup", "Vegetables", "Potato"), InlineData("Milkshake", "GlassSelection", "GlassRound")]
    public void A_second_tap_on_the_same_thing_does_not_bring_it_again(string recipe, string step, string chosen)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play("wait object ItemContainer1 within 20\nwait 2\ntouch ItemContainer1\nwait 0.2");
        // Keeps hold of the very object the first tap brought; had the second tap fetched it anew,
        // this one would be destroyed.
        var thing = SceneObject.Find(chosen + "(Clone)")!;
        game.Host.Play("touch ItemContainer1\nwait 1");
        Assert.False(thing.IsDestroyed);
    }

    [Theory]
    [InlineData("Pizza", "PlateSelection", "Pizza")]
    [InlineData("Milkshake", "Toppings", "Milkshake/Body/Toppings +40,20")]
    public void What_is_flung_out_of_the_tray_counts_where_the_finger_lets_go(string recipe, string step, string goal)
    {
        CookingGame.Open(recipe, step);
        // A drag in 0 seconds leaves the tray no time to follow the finger, so only the point of
        // release can decide whether the item counts.
        game.Host.Play($"wait object ItemContainer1 within 20\nwait 2\ndrag ItemContainer1 to {goal} in 0\nwait 2");
        Assert.Single(RecipeManager.Instance.GetCurrentRecipeStep()!.AddedItems);
    }

    [Fact]
    public void A_quick_stroke_across_the_food_cuts_it_through()
    {
        OpenBoard();
        // The stroke runs across the end of the first cut and does not start at the knife's
        // handle; it must still move the food on from section 0 to section 1.
        game.Host.Play("drag First/Way/End 0,140 to First/Way/End in 0.2\nwait 3");
        var food = SceneObject.FindFirst<SlicingSequence>()!;
        Assert.Equal(food.m_SliceSections[1], food.CurrentSliceSection);
    }

    /// <summary>
    /// The number is the section reached in the end: 2 when the stroke counts as a second cut,
    /// quick or slow. In the last row the stroke ends where it began, so only the first cut counts.
    /// </summary>
    [Theory]
    [InlineData("to Second/Way/End 0,-100 in 0.2", 2)]
    [InlineData("to Second/Way/End 0,-100 in 3.5", 2)]
    [InlineData("to Second/Way/Start 0,20 in 3.5", 1)]
    public void A_stroke_that_begins_while_the_knife_is_still_cutting_is_the_next_cut(string stroke, int cuts)
    {
        OpenBoard();
        game.Host.Play(string.Format(Cut, "First") + "\nwait 0.8");
        var food = SceneObject.FindFirst<SlicingSequence>()!;
        // Proves that the first cut is still running after 0.8 seconds; otherwise the stroke below
        // would not overlap it.
        Assert.Equal(food.m_SliceSections[0], food.CurrentSliceSection);
        game.Host.Play($"drag Second/Way/Start 0,20 {stroke}\nwait 5");
        Assert.Equal(food.m_SliceSections[cuts], food.CurrentSliceSection);
    }

    [Theory]
    [InlineData("ItemContainer2", "Pumpkin")]
    [InlineData("Button", "Tomato")] // the arrow: nobody goes on without what is chosen
    public void What_is_chosen_last_lies_there_for_a_hand_that_already_cuts(string tapped, string left)
    {
        OpenBoard();
        foreach (string way in new[] { "First", "Second", "Third" })
            game.Host.Play(string.Format(Cut, way) + "\nwait 3");
        game.Host.Play("wait object Next/Button within 9\nwait 1");
        // The places are taken before the first touch, as the tray may change once something is
        // chosen. The name is looked for under Next first, so that Button means the arrow there,
        // and otherwise in the whole scene.
        var (thing, then, board) = (
            Place("ItemContainer1"),
            TouchScript.PlaceOf((SceneObject.Find("Next")!.Child(tapped) ?? SceneObject.Find(tapped))!)!.Value,
            Place("ItemContainer3") - new Vector2(500, 0)
        );
        // Three gestures of six frames each: drag an item to the board, tap the second target
        // without moving, then stroke 300 across the board as if cutting. The second choice thus
        // comes before the first has settled.
        foreach (var (from, to) in new[] { (thing, board), (then, then), (board, board - new Vector2(0, 300)) })
        {
            Inputs.ReportDown(0, from);
            game.Host.Frames(3);
            Inputs.ReportMove(0, to);
            game.Host.Frames(2);
            Inputs.ReportUp(0, to);
            game.Host.Frame();
        }
        game.Host.Play("wait 2\nexpect not object Next/Button");
        Assert.Equal(left, OnBoard);

        static Vector2 Place(string name) => TouchScript.PlaceOf(SceneObject.Find(name)!)!.Value;
    }

    [Fact]
    public void Who_pauses_while_the_knife_moves_gets_on()
    {
        CookingGame.Open("Soup", "Vegetables");
        game.Host.Play("wait object ItemContainer0 within 20\nwait 2\ntouch ItemContainer0");
        // Triggered right after the touch, with no wait, so that the pause falls into the movement
        // that the touch set off.
        Assert.True(Corvel.Flow.FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        game.Host.Play("wait view PAUSE_POPUP\nwait 1\ntouch Panel/Play\nwait view DYNAMIC_INGREDIENT_CUTTING within 2");
    }

    [Fact]
    public void The_spoon_rests_when_the_hand_leaves_it_that_had_waited_for_it()
    {
        CookingGame.Open("Cupcake", "Mixing");
        // The hand is already circling shortly after the view opens, before the spoon is ready for
        // it. Once the script lets go, the angle may not grow any more; that it is not 0 shows
        // that the spoon was stirred at all.
        game.Host.Play("wait view MIXING within 20\nwait 0.3\ncircle CupcakeBowl radius 60 turns 2.5 in 2");
        var spoon = SceneObject.FindAll<MixingTool>()[0];
        float stirred = spoon.TotalAngle;
        game.Host.Seconds(1);
        Assert.NotEqual(0, stirred);
        Assert.Equal(stirred, spoon.TotalAngle);
    }

    [Fact]
    public void A_short_pull_at_what_has_to_wait_is_done_in_its_turn()
    {
        // The flour is pulled while the sugar is still being added, so it stays IDLE at first. It
        // must then start within three seconds without another touch, which shows that the short
        // pull was remembered.
        CookingGame.Open("Cupcake", "Batter");
        game.Host.Play(
            """
            wait view ADD_INGREDIENTS within 20
            wait 2
            drag Sugar/Handle to CupcakeBowl in 0.3
            wait 0.3
            drag Flour/Handle to CupcakeBowl in 0.2
            expect value Sugar IngredientObject.CurrentState = ADD_INGREDIENTS
            expect value Flour IngredientObject.CurrentState = IDLE
            wait value Flour IngredientObject.CurrentState = ADD_INGREDIENTS within 3
            """
        );
    }
}
