/*
 * Plays single steps of the cooking game with simulated fingers and checks where carried, poured,
 * dipped or painted things end up. A test opens a recipe step, waits for its view and then acts,
 * either through script lines given to game.Host.Play or by reporting fingers to Inputs. Open
 * fills thing, home and goal, which Take, Pull and Beside read, so it has to run before them;
 * tests that call CookingGame.Open themselves keep to Put, LetGo and scripts. Put, Pull and LetGo
 * let frames pass after their report, so that the game has reacted before the next line asserts.
 */
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

/// <summary>Whatever is carried to a goal: over it it is in, let go anywhere else it is home again, and it is never lost on the way.</summary>
public sealed class CarryingTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of this class for each test case, so no case sees the state of
    /// another game, and Dispose ends the game after each.
    /// </summary>
    readonly CookingGame game = new();
    ICarriable thing = null!;
    Vector3 home;
    Vector3 goal;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Starts the step, waits for its view and two seconds more, and picks the first carriable
    /// whose own object or whose parent has a name that starts with the given one. First throws if
    /// nothing fits, and the assertion fails if the thing has no way to a goal at that moment.
    /// </summary>
    void Open(string recipe, string step, string view, string name)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view {view} within 20\nwait 2");
        thing = SceneObject.FindAll<ICarriable>().First(t => IsOf(t.Part.Owner, name) || IsOf(t.Part.Owner.Parent, name));
        Assert.True(thing.TryFindWay(out home, out goal));
        // The start that TryFindWay gave is replaced by the position of the part, because Pull,
        // Beside and the final comparisons all reckon in Part.Position.
        home = thing.Part.Position;
    }

    /// <summary>
    /// The comparison minds case and takes a mere beginning for a match; an object without a parent
    /// arrives here as null and counts as no match.
    /// </summary>
    static bool IsOf(SceneObject? part, string name) => part?.Name.StartsWith(name, StringComparison.Ordinal) == true;

    /// <summary>
    /// Inputs takes screen places while the tests reckon in world places, so those pass through
    /// here. It needs the main camera, hence an opened step; the depth is dropped.
    /// </summary>
    static Vector2 OnScreen(Vector3 place) => (Vector2)Corvel.Cameras.CameraManager.Instance.MainCamera!.WorldToScreen(place);

    /// <summary>
    /// Presses the middle of the collider as it is now, so it also catches a thing that is in
    /// motion. That middle need not be Part.Position; Pull makes up for the difference.
    /// </summary>
    void Take(int finger = 1) => Put(finger, thing.Part.Get<Collider>()!.Bounds.Center);

    void Put(int finger, Vector3 at)
    {
        Inputs.ReportDown(finger, OnScreen(at));
        game.Host.Frames(2);
    }

    /// <summary>
    /// The target is where Part.Position shall be, not the finger. If the collider's middle lies 30
    /// above the part, a pull to (100, 0) moves the finger to (100, 30). The whole way is one
    /// single report, with no places in between.
    /// </summary>
    void Pull(Vector3 to, int finger = 1)
    {
        var from = thing.Part.Get<Collider>()!.Bounds.Center - thing.Part.Position;
        Inputs.ReportMove(finger, OnScreen(to + from));
        game.Host.Seconds(0.2f);
    }

    void LetGo(int finger = 1)
    {
        // The place reported is the one Inputs holds for GetFinger(0), whichever finger is lifted.
        Inputs.ReportUp(finger, Inputs.GetFinger(0).Position);
        game.Host.Frames(2);
    }

    /// <summary>A visible place at least so far from where it counts as in.</summary>
    Vector3 Beside(float least, float most)
    {
        // Searches rings around home, from 100 to 880 in steps of 20, with 24 directions on each,
        // so the first hit lies on the nearest ring that has one. It must lie within 400 to either
        // side and 280 up or down, and its distance to the goal must be strictly between the two
        // bounds.
        for (float way = 100; way < 900; way += 20)
        for (int turn = 0; turn < 360; turn += 15)
        {
            var (sin, cos) = MathF.SinCos(turn / Numbers.ToDegrees);
            var place = home + new Vector3(cos, sin) * way;
            if (
                MathF.Abs(place.X) < 400
                && MathF.Abs(place.Y) < 280
                && thing.DistanceToGoal(place) is var left
                && left > least
                && left < most
            )
                return place;
        }
        // Without this a default place, the origin, could be handed on and a test might pass or
        // fail for the wrong reason.
        throw new InvalidOperationException("There is no such place.");
    }

    /// <summary>
    /// Carrier1 takes Place2 first. Carrier2 is only tapped and Carrier3 is let go at -300 beside
    /// the plate, so both must still hang on the tray. Then -240 is near enough and Carrier2 gets
    /// Place1, while Carrier3, let go on the taken Place2, moves on to Place3.
    /// </summary>
    [Fact]
    public void A_piece_that_is_let_go_on_the_plate_goes_to_the_nearest_free_place_and_returns_from_everywhere_else()
    {
        CookingGame.Open("Cookie", "Arrange");
        game.Host.Play("wait view DRAG_TO_ANCHOR within 20\nwait 2\ndrag Carrier1 to Place2\nwait 1");
        string tray = ParentOf("Carrier2");
        game.Host.Play("touch Carrier2\ndrag Carrier3 to Plate -300,0\nwait 2");
        Assert.Equal(("Place2", tray, tray), (ParentOf("Carrier1"), ParentOf("Carrier2"), ParentOf("Carrier3")));
        game.Host.Play("drag Carrier2 to Plate -240,0\nwait 1\ndrag Carrier3 to Place2\nwait 0.5"); // on the rim, and on a taken one
        Assert.Equal(("Place1", "Place3"), (ParentOf("Carrier2"), ParentOf("Carrier3")));

        static string ParentOf(string carrier) => SceneObject.Find(carrier)!.Parent!.Name;
    }

    [Fact]
    public void What_is_on_its_way_home_leaves_with_the_others()
    {
        CookingGame.Open("Cupcake", "Cups");
        game.Host.Play("wait view ADD_ONE_TO_MANY_ANCHORS within 20\nwait 1\ntouch ItemContainer2\nwait 2");
        var cup = SceneObject.FindAll<MuffinCupDraggableItem>().First().Transform;
        var place = cup.LocalPosition;
        game.Host.Play($"drag {cup.Name} to {cup.Name} +0,-200 in 0.1");
        // Makes sure the cup is still away from its place; otherwise the shift below would not
        // meet it on its way home.
        Assert.NotEqual(Rounded(place), Rounded(cup.LocalPosition));
        // Moves the parent by 500 in the middle of the flight. A flight towards a fixed world
        // place would end 500 off in local terms, so the last comparison uses LocalPosition.
        cup.Parent!.Position += new Vector3(500, 0);
        game.Host.Seconds(2);
        Assert.Equal(Rounded(place), Rounded(cup.LocalPosition));
    }

    /// <summary>
    /// Tries the ways a carry can end without success, then the one that succeeds. The order
    /// matters: the thing must be home again after each round, and the pull to the goal comes last
    /// because afterwards there is no way left to find.
    /// </summary>
    [Theory]
    [InlineData("Cupcake", "Batter", "ADD_INGREDIENTS", "Flour")]
    [InlineData("Cupcake", "Pour", "BOWL_TRANSFER", "TransferCupcakePot")]
    [InlineData("Workshop", "Dipping", "DIPPING", "DippedStrawberry")]
    [InlineData("Workshop", "FruitStick", "DIPPING", "FruitStick")]
    [InlineData("Workshop", "SpoonTransfer", "SPOON_TRANSFER", "PuddingBowl")]
    public void What_is_carried_ends_at_its_goal_or_at_home(string recipe, string step, string view, string name)
    {
        Open(recipe, step, view, name);
        // The three places are a plain tap at home, a near miss 10 to 100 from the goal, and one
        // farther off than DropZones.Radius.
        foreach (var outside in new[] { home, Beside(10, 100), Beside(DropZones.Radius, float.PositiveInfinity) })
        {
            Take();
            Pull(outside);
            // Still being held shows that the place did not count as in: at the goal the hold ends
            // while the finger is down, as the end of this test checks.
            Assert.True(thing.Carrying.IsHeld);
            LetGo();
            game.Host.Seconds(3); // after a tap it shakes for a while
            Assert.Equal(Rounded(home), Rounded(thing.Part.Position));
        }
        // The carry is broken off from outside, and five frames later the thing is caught wherever
        // it then is. Let go again, it must reach the first home and not the spot where it was
        // caught.
        Take();
        Pull(Beside(10, 100));
        Inputs.CancelAll(); // the window has lost the focus
        game.Host.Frames(5);
        Take(); // on its way
        Assert.True(thing.Carrying.IsHeld);
        LetGo();
        game.Host.Seconds(3);
        Assert.Equal(Rounded(home), Rounded(thing.Part.Position));
        // Finger 1 stays down and unmoved for a second, after which finger 2 may take the thing
        // over and bring it in. A_second_finger_disturbs_nothing shows the opposite case, in which
        // finger 2 follows at once and finger 1 keeps its hold.
        Take();
        game.Host.Seconds(1);
        Take(2); // from a hand that only rests there
        Assert.True(thing.Carrying.IsHeld);
        Pull(goal, 2);
        Assert.False(thing.Carrying.IsHeld);
        Assert.False(thing.TryFindWay(out _, out _));
    }

    [Fact]
    public void A_quick_hand_that_leaps_over_the_goal_has_been_there()
    {
        Open("Milkshake", "PourShake", "BOWL_TRANSFER", "MilkshakeJar");
        // Steps left from the goal by 20 at a time until the distance is above zero, which gives
        // the first tried place that no longer counts as in. Pull reports only this end point, so
        // the goal itself is not reported, yet the thing must have gone in.
        var beyond = goal;
        while (thing.DistanceToGoal(beyond) <= 0)
            beyond -= new Vector3(20, 0);
        Take();
        Pull(beyond);
        Assert.False(thing.Carrying.IsHeld);
    }

    [Fact]
    public void A_piece_lies_where_the_finger_leaves_it_however_quick()
    {
        CookingGame.Open("Cookie", "Arrange");
        game.Host.Play("wait view DRAG_TO_ANCHOR within 20\nwait 2");
        var piece = SceneObject.Find("Carrier1")!;
        var start = piece.Get<Collider>()!.Bounds;
        var place = piece.Get<DraggableItem>()!.m_TargetZones[0].Bounds;
        // The piece is gripped low and the finger stops high in the place, so the two disagree.
        // With half heights of 50 for both, the grip is 35 below the piece's middle and the finger
        // ends 40 above the place's middle; the piece's own middle would then be 75 above it,
        // outside the place, while the finger is inside.
        Put(1, start.Center - new Vector3(0, start.Extents.Y * 0.7f));
        var top = OnScreen(place.Center + new Vector3(0, place.Extents.Y * 0.8f));
        // Move and lift are reported with no frame between them, so the game gets both at once and
        // must still use the last place.
        Inputs.ReportMove(1, top);
        Inputs.ReportUp(1, top);
        game.Host.Seconds(2);
        Assert.StartsWith("Place", piece.Parent!.Name);
    }

    /// <summary>
    /// Compares to whole units, so the small rest of a movement does not matter: 99.6 and 100.3
    /// both become 100. It is no tolerance, though, for 99.4 and 99.6 come out different.
    /// </summary>
    static Vector3 Rounded(Vector3 place) => new(MathF.Round(place.X), MathF.Round(place.Y), MathF.Round(place.Z));

    [Fact]
    public void What_hangs_over_the_bowl_hears_taps_into_the_bowl()
    {
        Open("Cupcake", "Batter", "ADD_INGREDIENTS", "Egg");
        Take();
        Pull(goal);
        LetGo();
        game.Host.Seconds(2);
        // The second press aims at the goal, not at the egg's collider as Take would; the egg must
        // go into the bowl all the same.
        Put(1, goal);
        LetGo();
        game.Host.Seconds(2);
        Assert.Contains("Egg", ((Bowl)RecipeManager.Instance.BowlsInRecipe!["CupcakeBowl"]).CurrentIngredientsInBowl.Keys);
    }

    /// <summary>
    /// The press lands on the bowl and the tool is not touched at all. The three seconds leave time
    /// for the tool to dip itself before IsDipped is read.
    /// </summary>
    [Theory]
    [InlineData("Sandwich", "Spread", "Spreader", "PestoBowl")]
    [InlineData("Burger", "Sauce", "SauceSpoon", "SauceBowl")]
    public void A_tap_into_the_bowl_dips_the_tool(string recipe, string step, string tool, string bowl)
    {
        Open(recipe, step, "DIP_AND_REVEAL", tool);
        Put(1, RecipeManager.Instance.GetRecipeItem(bowl)!.Transform.Position);
        LetGo();
        game.Host.Seconds(3);
        Assert.True(SceneObject.FindAll<DipAndRevealTool>()[0].IsDipped);
    }

    [Fact]
    public void A_finger_that_fetches_something_may_spread_it_at_once()
    {
        Open("Sandwich", "Spread", "DIP_AND_REVEAL", "Spreader");
        var bread = SceneObject.FindAll<RevealingCanvas>()[0];
        // Finger 1 goes down here and is not lifted again in this test. The same press fetches,
        // waits until the dipping is over and then paints.
        Take();
        Pull(goal);
        game.Host.Seconds(3);
        Assert.Equal(DippingController.eDippingState.IDLE, ((DippingController)thing).CurrentState); // and not in the bowl once more
        foreach (int x in (int[])[100, -100, 100])
        {
            Inputs.ReportMove(1, OnScreen(bread.Renderer!.Bounds.Center + new Vector3(x, 0)));
            game.Host.Seconds(0.3f);
        }
        Assert.True(bread.Evaluation!.Percentage > 0);
    }

    /// <summary>
    /// Finger 1 starts left of the middle, finger 2 in the middle and finger 3 above the canvas by
    /// 40. The tool must follow finger 2, the last one that was put on the canvas, even while
    /// finger 1 moves.
    /// </summary>
    [Theory]
    [InlineData("Cake", "Grease", "GREASE")]
    [InlineData("Cupcake", "CustomIcing", "CUSTOM_ICING")]
    public void What_paints_follows_the_last_finger(string recipe, string step, string view)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view {view} within 20\nwait 2");
        var tool = SceneObject.FindAll<RevealingTool>()[0];
        var canvas = SceneObject.FindAll<RevealingCanvas>().First(c => c.IsEnabled);
        var middle = canvas.Renderer!.Bounds.Center;
        Put(1, middle - new Vector3(60, 0));
        Put(2, middle);
        Put(3, middle + new Vector3(0, canvas.Renderer.Bounds.Extents.Y + 40)); // a hand that rests there
        game.Host.Seconds(0.5f);
        Inputs.ReportMove(1, OnScreen(middle - new Vector3(90, 0)));
        game.Host.Frames(2);
        // Fingers 2 and 3 share this X, so the line only rules out finger 1. The sweep to the
        // right below, made by finger 2 alone, tells the other two apart.
        Assert.Equal(middle.X, tool.m_ToolVisual!.Position.X, 1f);
        LetGo(1);
        game.Host.Seconds(0.5f);
        // Read only after finger 1 is gone and half a second has passed, so that the growth
        // checked at the end comes from the sweep of finger 2.
        float before = canvas.Evaluation!.Percentage;
        for (int x = 0; x <= 90; x += 10)
        {
            Inputs.ReportMove(2, OnScreen(middle + new Vector3(x, 0)));
            game.Host.Frame();
        }
        Assert.Equal(middle.X + 90, tool.m_ToolVisual.Position.X, 1f);
        Assert.True(canvas.Evaluation.Percentage > before);
    }

    /// <summary>
    /// Finger 1 holds the flour while finger 2 presses the same thing and finger 3 the goal. After
    /// both are lifted the flour must still be held, the other ingredients must be idle enough to
    /// exit, and finger 1 alone must be able to finish the carry.
    /// </summary>
    [Fact]
    public void A_second_finger_disturbs_nothing()
    {
        Open("Cupcake", "Batter", "ADD_INGREDIENTS", "Flour");
        Take();
        Put(2, thing.Part.Get<Collider>()!.Bounds.Center);
        Put(3, goal);
        LetGo(3);
        LetGo(2);
        Assert.True(thing.Carrying.IsHeld);
        Assert.All(SceneObject.FindAll<IngredientObject>(), other => Assert.True(ReferenceEquals(other, thing) || other.IsReadyToExit()));
        Pull(goal);
        Assert.Equal(IngredientObject.eIngredientObjectState.MOVE_TO_CONTAINER_ANCHOR, ((IngredientObject)thing).CurrentState);
    }

    /// <summary>
    /// The script waits until the first scoop is in ADD_INGREDIENTS and drags the second one only
    /// then, so the two overlap. At the first check both exist and one is under way; five seconds
    /// later both are in the jar; the third scoop must then be the only object left.
    /// </summary>
    [Fact]
    public void While_a_scoop_falls_the_next_can_be_dropped_over_the_jar_and_goes_in_after_it()
    {
        CookingGame.Open("Milkshake", "Scoops");
        game.Host.Play(
            """
            wait view MILKSHAKE_ADD_DYNAMIC_INGREDIENTS within 20
            wait 2
            touch ItemContainer0
            wait 1.5
            drag VanillaIceCream/Handle to MilkshakeJar
            wait value VanillaIceCream IngredientObject.CurrentState = ADD_INGREDIENTS
            drag ItemContainer2 to ItemContainer2 -150,0 to MilkshakeJar in 0.3
            """
        );
        var scoops = SceneObject.FindAll<IngredientObject>();
        Assert.Equal((2, 1), (scoops.Count, scoops.Count(static scoop => scoop.IsUnderWay)));
        game.Host.Play("wait 5");
        Assert.Equal(2, ((Bowl)RecipeManager.Instance.BowlsInRecipe!["MilkshakeJar"]).CurrentIngredientsInBowl.Count);
        game.Host.Play("touch ItemContainer1\nwait 1.5");
        Assert.False(Assert.Single(SceneObject.FindAll<IngredientObject>()).IsUnderWay);
    }

    /// <summary>
    /// The drag first leaves the tray by 150 to the left and then turns to the goal. The check is
    /// the last script line: its state has to come true within one second of the drop.
    /// </summary>
    [Theory]
    [InlineData("Soup", "DynamicAdding", "SideSoupCup", "wait value Croutons IngredientObject.CurrentState = ADD_INGREDIENTS within 1")]
    [InlineData("Cookie", "MixIn", "CookieBowl", "wait value ChocolateChips IngredientObject.CurrentState = ADD_INGREDIENTS within 1")]
    [InlineData("Burger", "Topping1", "Patty", "wait value Topping1 SnapToAnchorAssembleController.IsAssembled = true within 1")]
    public void What_is_pulled_from_the_tray_to_its_goal_is_there(string recipe, string step, string goal, string isThere)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait object ItemContainer0 within 20\nwait 2\ndrag ItemContainer0 to ItemContainer0 -150,0 to {goal}\n{isThere}");
    }

    /// <summary>
    /// Flour is first put down beside the bowl and stays IDLE. While the sugar goes in, a quick
    /// drag of the flour to the bowl is refused and leaves it IDLE; the two-second drag lasts until
    /// the bowl is free, so the flour goes in and ends as NONE.
    /// </summary>
    [Fact]
    public void Nothing_that_stands_free_is_dead_yet_only_one_is_over_the_bowl()
    {
        Open("Cupcake", "Batter", "ADD_INGREDIENTS", "Flour");
        game.Host.Play(
            """
            drag Flour/Handle to Flour/Handle 100,-380 in 0.3
            drag Sugar/Handle to CupcakeBowl in 0.3
            wait 0.5
            expect value Flour IngredientObject.CurrentState = IDLE
            expect value Sugar IngredientObject.CurrentState = ADD_INGREDIENTS
            drag Flour/Handle to CupcakeBowl in 0.2
            expect value Flour IngredientObject.CurrentState = IDLE
            drag Flour/Handle to CupcakeBowl to CupcakeBowl 9,0 in 2 # before the sugar is in
            wait value Flour IngredientObject.CurrentState = NONE within 3
            """
        );
    }

    /// <summary>
    /// The tilt button serves as the sign: if the touch on the sugar had poured the cream, the
    /// button would be gone half a second later. A touch on the bowl itself does pour, and the
    /// button must vanish within a second.
    /// </summary>
    [Fact]
    public void Who_reaches_for_the_next_thing_does_not_pour_the_last()
    {
        Open("Milkshake", "Cream", "ADD_INGREDIENTS", "Cream");
        game.Host.Play(
            """
            drag Cream/Handle to WhipCreamBowl
            wait 1.2
            touch Sugar/Handle
            wait 0.5
            expect object TiltButtonContainer/Button
            touch WhipCreamBowl
            wait not object TiltButtonContainer/Button within 1
            """
        );
    }

    /// <summary>
    /// The cupcake is put on the plate before the way back is taken. Once the DRINK view is there,
    /// no DraggableItem may be found any more, that cupcake included.
    /// </summary>
    [Fact]
    public void A_thing_that_flew_to_its_place_when_the_child_went_back_is_not_dragged_in_the_step_before()
    {
        CookingGame.Open("Workshop", "DragToAnchors");
        game.Host.Play("wait view DRAG_TO_ANCHORS within 20\nwait 2\ndrag PartyCupcake to ServingPlate +100,0");
        game.Host.Play("touch PauseButton\nwait 1\ntouch Panel/Back\nwait view DRINK within 15\nwait 1");
        Assert.Empty(SceneObject.FindAll<DraggableItem>(true));
    }

    /// <summary>
    /// Pause is touched 0.1 seconds after the button appears. A_finger_that_stays_pours waits a
    /// full second there, after which a press elsewhere pours; here the touch must open the pause
    /// view within two seconds.
    /// </summary>
    [Fact]
    public void Who_presses_pause_while_the_tilt_button_pops_up_pours_nothing()
    {
        Open("Cupcake", "Pour", "BOWL_TRANSFER", "TransferCupcakePot");
        game.Host.Play(
            "drag TransferCupcakePot to MuffinPlate\nwait object TiltButtonContainer/Button within 20\nwait 0.1\ntouch PauseButton"
        );
        game.Host.Play("wait view PAUSE_POPUP within 2");
    }

    [Theory]
    [InlineData("Cake", "PourBatter", "CakeBowl", "RawCake")]
    [InlineData("Cupcake", "Pour", "TransferCupcakePot", "MuffinPlate")]
    public void A_bowl_is_poured_within_the_picture_and_shows_its_opening_or_its_side(string recipe, string step, string from, string to)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view BOWL_TRANSFER within 20\nwait 2\ndrag {from} to {to}\nwait 1\ntouch TiltButtonContainer/Button");
        var (opening, side) = (Drawing("BowlTop"), Drawing("BowlFront"));
        bool wasTipped = false;
        // Looks at each frame from the touch on. Since the side is hidden at first, wasTipped
        // keeps the loop going until the side has been fully shown, and then it runs on until the
        // side is hidden again.
        do
        {
            game.Host.Frames(1);
            Assert.Equal(1, opening.Alpha + side.Alpha);
            // The alpha works as a switch: with the side hidden the product is 0 and passes, with
            // the side shown its upper edge must stay between -384 and 384.
            Assert.InRange(side.Alpha * side.Get<Renderer>()!.Bounds.Max.Y, -384, 384);
            wasTipped |= side.Alpha == 1;
        } while (!wasTipped || side.Alpha == 1);

        static CorvelSprite Drawing(string name) => Assert.Single(SceneObject.FindAll<CorvelSprite>(), s => s.CurrentSprite == name);
    }

    [Theory]
    [InlineData("Cake", "Butter")]
    [InlineData("Cake", "Batter")]
    [InlineData("Cookie", "Dough")]
    [InlineData("Soup", "Broth")]
    [InlineData("Sandwich", "Pesto")]
    [InlineData("Cupcake", "Batter")]
    public void Things_that_come_in_together_pass_each_other_one_behind_the_other(string recipe, string step)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play("wait view ADD_INGREDIENTS within 20\nwait 2");
        // Sorted by front, it is enough to compare neighbours. Depths 10 to 14 and 15 to 19 pass,
        // while 10 to 16 and 15 to 19 overlap and fail.
        var depths = SceneObject.FindAll<IngredientObject>().Select(DepthOf).OrderBy(d => d.Front).ToArray();
        Assert.All(depths.Zip(depths.Skip(1)), pair => Assert.True(pair.First.Back < pair.Second.Front));

        // Shadows are left out, so a shadow lying far behind its thing does not stretch the range.
        // Min and Max throw for a thing without any other drawing.
        static (float Front, float Back) DepthOf(IngredientObject thing)
        {
            var drawings = thing.GetAllInChildren<CorvelSprite>().Where(d => d.Get<Shadow>() is null).Select(d => d.Transform.Position.Z);
            return (drawings.Min(), drawings.Max());
        }
    }

    [Fact]
    public void A_finger_that_stays_pours()
    {
        Open("Cupcake", "Pour", "BOWL_TRANSFER", "TransferCupcakePot");
        game.Host.Play("drag TransferCupcakePot to MuffinPlate\nwait object TiltButtonContainer/Button within 20\nwait 1");
        Assert.DoesNotContain(SceneObject.FindAll<IPouring>(), item => item.IsPouring());
        // Presses the middle of the world, not the button, and does not lift; pouring must have
        // begun within the two frames that Put runs.
        Put(1, default);
        Assert.Contains(SceneObject.FindAll<IPouring>(), item => item.IsPouring());
    }

    [Fact]
    public void A_hint_that_is_cut_short_leaves_the_thing_in_its_place_and_none_lies_over_the_pause()
    {
        Open("Cupcake", "Batter", "ADD_INGREDIENTS", "Flour");
        var things = SceneObject.FindAll<IngredientObject>();
        Vector3[] places = [.. things.Select(t => t.Transform.Position)];
        // Waits up to ten seconds for a hint to start moving one of the things, and the next line
        // lets it get a little away. The places were noted before that, and they are compared
        // without rounding.
        Assert.True(game.Host.Until(() => things.Exists(t => Tweens.IsTweening(t.Transform)), 10));
        game.Host.Seconds(0.1f);
        Put(1, new Vector3(-450, -300));
        Assert.Equal(places, things.Select(t => t.Transform.Position));
        LetGo();
        game.Host.Play(
            "touch Sugar/Handle\nwait 0.3\ntouch PauseButton\nwait view PAUSE_POPUP within 2\nwait 1\nexpect object CarryingHand/Hand"
        );
        // A larger Z lies farther back, so each hint hand must be behind the curtain of the pause
        // panel. The script has made sure that a hand exists, or there would be nothing to check.
        float curtain = Assert.Single(SceneObject.FindAll<PausePanel>()).m_Overlay!.Transform.Position.Z;
        Assert.All(SceneObject.FindAll<CarryingHint>(), hand => Assert.True(hand.Transform.Position.Z > curtain));
    }

    [Fact]
    public void What_cannot_be_used_gives_way_at_least()
    {
        Open("Cupcake", "Batter", "ADD_INGREDIENTS", "Flour");
        var bowl = RecipeManager.Instance.BowlsInRecipe!["CupcakeBowl"].Owner;
        // PlaceOf already gives a screen place, so OnScreen is not needed; Value throws if the
        // bowl has none.
        Inputs.ReportDown(1, TouchScript.PlaceOf(bowl)!.Value);
        game.Host.Frames(2);
        Assert.NotEqual(0, bowl.Transform.Squash);
    }
}
