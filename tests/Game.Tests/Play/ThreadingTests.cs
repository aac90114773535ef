/*
 * Plays the Threading step of the Kebabs recipe and checks which pieces lie on the two sticks, in
 * which order, and what the step has counted. Open brings up the view and hands out the
 * ThreadController, whose first lace is the top stick and whose second is the bottom one. Tests
 * then tap or drag by script, or report fingers one by one where a finger has to stay down. They
 * compare the lists on the laces, the positions of the pieces and AddedItems of the step. The last
 * test needs no recipe: it builds a lace by hand and checks the arithmetic of the goal ratios.
 */
using Corvel.Cameras;
using Corvel.Gameplay.Beading;
using Corvel.QZB;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Play;

/// <summary>Pieces from the tray onto the sticks, along them, and off again.</summary>
public sealed class ThreadingTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    ThreadController Open()
    {
        CookingGame.Open("Kebabs", "Threading");
        game.Host.Play("wait view THREADING within 15\nwait 2");
        return RecipeManager.Instance.GetRecipeItem("Kebabs")!.Get<ThreadController>()!;
    }

    static string[] On(ThreadingLace lace) => [.. lace.ThreadableObjectsList.Select(o => o.ItemId)];

    static bool MayGoOn => SceneObject.Find("Next")?.Child("Button") is { ActiveInScene: true };

    /// <summary>
    /// Taps(0, 1) gives "touch ItemContainer0", "wait 1.5", "touch ItemContainer1", "wait 1.5". The
    /// wait lets one piece travel before the next is tapped; the test of quick taps writes its own
    /// script for that reason.
    /// </summary>
    static string Taps(params int[] places) => string.Concat(places.Select(p => $"touch ItemContainer{p}\nwait 1.5\n"));

    [Fact]
    public void Tapped_pieces_fill_one_stick_after_the_other_and_then_take_the_place_of_the_last()
    {
        var threads = Open();
        var (top, bottom) = (threads.ThreadingLaces[0], threads.ThreadingLaces[1]);
        // A stick takes five. Of these nine taps the first five fill the top stick and the other
        // four leave Blueberry, Apple, Banana, Blueberry on the bottom one, so the arrow is not
        // there yet. The tenth tap adds an Apple and fills it; the eleventh swaps that Apple for a
        // Banana.
        game.Host.Play(Taps(0, 1, 2, 0, 1, 2, 0, 1, 2));
        Assert.Equal(["Apple", "Banana", "Blueberry", "Apple", "Banana"], On(top));
        Assert.False(MayGoOn);
        game.Host.Play(Taps(0));
        Assert.True(MayGoOn);
        game.Host.Play(Taps(1));
        Assert.Equal(["Blueberry", "Apple", "Banana", "Blueberry", "Banana"], On(bottom));
        Assert.True(MayGoOn);
    }

    [Fact]
    public void Pieces_that_are_tapped_quickly_do_not_pass_each_other()
    {
        var top = Open().ThreadingLaces[0];
        game.Host.Play("touch ItemContainer0\nwait 0.1\ntouch ItemContainer1");
        // The order is checked after every single frame, because two pieces that pass each other
        // on the way could still end up in the right places.
        for (int i = 0; i < 90; i++)
        {
            game.Host.Frame();
            Assert.True(top.ThreadableObjects[0].Transform.Position.X < top.ThreadableObjects[1].Transform.Position.X);
        }
    }

    [Fact]
    public void A_plate_that_gives_way_to_a_finger_displaces_no_piece()
    {
        var top = Open().ThreadingLaces[0];
        game.Host.Play("touch ItemContainer0");
        var piece = top.ThreadableObjects[0];
        // Stops waiting as soon as the piece is less than 0.15 above its goal ratio, so the touch
        // on the plate may come before the piece has settled.
        Assert.True(game.Host.Until(() => piece.CurrentRatioOnThreadingLace < piece.GoalRatioOnThreadingLace + 0.15f));
        game.Host.Play("touch 300,200\nwait 1");
        Assert.Equal(top.GetThreadPathPosition(piece.GoalRatioOnThreadingLace).X, piece.Transform.Position.X, 1f);
    }

    [Fact]
    public void A_dragged_piece_goes_where_it_is_dropped_and_comes_off_again()
    {
        var threads = Open();
        var (top, bottom) = (threads.ThreadingLaces[0], threads.ThreadingLaces[1]);
        var step = RecipeManager.Instance.GetCurrentRecipeStep()!;
        game.Host.Play(
            $"""
            {Taps(0, 1)}
            drag ItemContainer2 to TopPath/Start in 0.6
            wait 1.5
            """
        );
        Assert.Equal(["Blueberry", "Apple", "Banana"], On(top));
        // The first piece lies a little way along the stick, so the finger goes down 50 beside the
        // start of the path to get hold of it.
        game.Host.Play("drag TopPath/Start +50,0 to BottomPath/Third in 0.6\nwait 1.5");
        Assert.Equal(["Apple", "Banana"], On(top));
        Assert.Equal(["Blueberry"], On(bottom));
        game.Host.Play("drag BottomPath/Start -50,0 to PauseButton +150,0 in 0.6\nwait 1.5");
        Assert.Empty(On(bottom));
        // Blueberry has to be gone from the step as well as from the stick. The keys are sorted
        // because only their presence matters, not the order in which they were added.
        Assert.Equal(["Apple", "Banana"], step.AddedItems.Keys.Order());
        // Pieces that still belong to a place in the tray have an ItemContainer above them and are
        // not counted. The two that remain are Apple and Banana on the top stick.
        Assert.Equal(2, SceneObject.FindAll<KebabThreadableObject>().Count(p => p.Owner.GetInParents<ItemContainer>() is null)); // nothing is left lying about
        game.Host.Play("touch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back\nwait view KEBAB_ADD_TO_ANCHORS within 15");
        // The step was fetched before going back, so this looks at the step that was left and not
        // at the one now on the screen.
        Assert.Empty(step.AddedItems);
    }

    static Vector2 OnScreen(Component thing) => (Vector2)CameraManager.Instance.MainCamera!.WorldToScreen(thing.Transform.Position);

    /// <summary>The finger stays there.</summary>
    void Pull(int finger, Vector2 from, Vector2 to)
    {
        Inputs.ReportDown(finger, from);
        // Moves in ten equal parts, one a frame: a pull of 60 goes 6 at a time. The last move is
        // reported after the last frame of the loop, so it is the second of waiting below that
        // lets the game see it.
        for (int i = 1; i <= 10; i++)
        {
            game.Host.Frame();
            Inputs.ReportMove(finger, from + (to - from) * (i / 10f));
        }
        game.Host.Seconds(1);
    }

    [Fact]
    public void A_piece_over_a_full_stick_pushes_the_last_one_to_its_tip_until_the_child_goes_on()
    {
        var threads = Open();
        var top = threads.ThreadingLaces[0];
        var step = RecipeManager.Instance.GetCurrentRecipeStep()!;
        game.Host.Play(Taps(0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 1)); // the last one makes room for another
        var last = top.ThreadableObjects[^1];
        float home = last.Transform.Position.X;
        // The finger keeps a sixth piece over the middle of the full top stick and is not lifted
        // before the arrow is touched.
        Pull(1, TouchScript.PlaceOf(SceneObject.Find("ItemContainer2")!)!.Value, OnScreen(top.ThreadableObjects[2]));
        Assert.InRange(last.Transform.Position.X, home + 1, home + 100);
        game.Host.Play("touch Next/Button\nwait view CUSTOM_ICING within 15\nwait 1");
        Assert.Equal(5, top.ThreadableObjects.Count);
        Assert.Equal(home, last.Transform.Position.X, 1f);
        // Both sticks together must agree with what the step has counted. After the eleven taps
        // that is 3 Apple, 4 Banana and 3 Blueberry, ten pieces, and the one still in the hand
        // must not appear. Both sides are sorted since neither promises an order.
        Assert.Equal(
            threads.ThreadingLaces.SelectMany(On).CountBy(static id => id).Select(static c => (c.Key, (float)c.Value)).Order(),
            step.AddedItems.Select(static i => (i.Key, i.Value)).Order()
        );
    }

    [Fact]
    public void Two_hands_lay_two_pieces_each_where_it_lets_go()
    {
        var top = Open().ThreadingLaces[0];
        game.Host.Play(Taps(0, 1, 2, 3));
        string[] row = On(top);
        var first = top.ThreadableObjects[0];
        var (left, right) = (OnScreen(first), OnScreen(top.ThreadableObjects[^1]));
        var down = new Vector2(0, -60);
        Pull(1, left, left + down);
        Pull(2, right, right + down);
        // A third finger comes down and up right where the first one holds its piece. It must
        // neither take the piece over nor make it drop.
        Inputs.ReportDown(3, left + down);
        game.Host.Frames(2);
        Inputs.ReportUp(3, left + down);
        game.Host.Frames(2);
        Assert.Equal(ThreadableObjectState.Dragging, first.State); // the first finger still holds it
        Inputs.ReportUp(1, left + down);
        game.Host.Seconds(1);
        Inputs.ReportUp(2, right + down);
        game.Host.Seconds(1);
        // Both pieces were pulled straight away from the stick and let go at their old X, so the
        // row must be as before.
        Assert.Equal(row, On(top));
    }

    [Theory]
    [InlineData(ThreadAlignment.LeftOrTop, 0.02f, 0.07f)]
    [InlineData(ThreadAlignment.Middle, 0.47f, 0.52f)]
    [InlineData(ThreadAlignment.RightOrBottom, 0.92f, 0.97f)]
    public void A_row_gathers_on_its_side(ThreadAlignment alignment, float first, float second)
    {
        // The control points lie at the thirds of a straight line of 1000, which makes the ratio
        // along the curve equal to X / 1000. The widths 40 and 60 take up 0.1 of it. On the left
        // the centres are at 20 and 70, so 0.02 and 0.07; in the middle the row starts at 450,
        // giving 0.47 and 0.52; on the right it starts at 900, giving 0.92 and 0.97.
        SceneObject At(float x) => new($"at {x}") { Transform = { Position = new Vector3(x, 0) } };
        var thread = new SceneObject("thread");
        var curve = thread.Add<CubicBezierCurve>();
        (curve.StartPoint, curve.StartControlPoint, curve.EndControlPoint, curve.EndPoint) = (
            At(0).Transform,
            At(1000 / 3f).Transform,
            At(2000 / 3f).Transform,
            At(1000).Transform
        );
        curve.BuildBezier();
        var path = thread.Add<ThreadPath>();
        path.Bezier = curve;
        path.Alignment = alignment;
        var lace = thread.Add<ThreadingLace>();
        lace.ThreadPath = path;
        foreach (float width in (float[])[40, 60])
        {
            var piece = new SceneObject("piece").Add<ThreadableObject>();
            piece.Owner.Add<BoxShape>().Size = new Vector3(width, 10, 10);
            lace.ThreadableObjects.Add(piece);
        }
        lace.SetThreadableObjectsGoalRatio();
        Assert.Equal(first, lace.ThreadableObjects[0].GoalRatioOnThreadingLace, 3);
        Assert.Equal(second, lace.ThreadableObjects[1].GoalRatioOnThreadingLace, 3);
    }
}
