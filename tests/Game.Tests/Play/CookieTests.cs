/*
 * Plays the cookie recipe, and the colouring of sushi rice beside it, and checks dough, colours,
 * cutters, baking, plate and icing as well as the way back to an earlier step. Scripts given to
 * game.Host.Play act as the child's hand, while other lines change the bowl or the dish directly
 * to reach a state without playing up to it. Item looks things up in RecipeManager.Instance, so a
 * step has to be open before it is called. Calling UpdateState on the Cookie moves the dish on by
 * one state, which the cutter tests use to have the dough rolled.
 */
using Corvel.QZB;
using Corvel.QZB.Desserts.Cookie;
using Corvel.QZB.Utilities;

namespace Corvel.Game.Tests.Play;

public sealed class CookieTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// An item that is missing throws here, but an item that has no T comes back as null despite
    /// the signature and only fails where it is used.
    /// </summary>
    static T Item<T>(string name)
        where T : class => RecipeManager.Instance.GetRecipeItem(name)!.Get<T>()!;

    /// <summary>
    /// The shape is read from the folder that holds the texture: a path such as a/Heart/b gives
    /// Heart. A path without a folder would throw. One entry comes back per visual, so the length
    /// also counts the cookies.
    /// </summary>
    static string[] ShapesOn(SceneObject place) =>
        [.. place.GetAllInChildren<CookieVisual>().Select(c => c.Material!.MainTexture!.Path!.Split('/')[^2])];

    [Fact]
    public void Cookies_bake_in_the_last_colour_and_a_child_who_goes_back_finds_its_dough()
    {
        CookingGame.Open("Cookie", "Rolling");
        game.Host.Play("wait view FLATTEN_DOUGH within 20\nwait 2");
        var bowl = Item<Bowl>("CookieBowl");
        // Red goes in first and blue after it, so the baked colour looked up below must be the
        // blue one. Five drops count as three, hence the key FoodColoringBlue3.
        bowl.AddFoodColoring("FoodColoringRed", 2);
        bowl.AddFoodColoring("FoodColoringBlue", 5); // as much as three
        bowl.AddIngredient("Oats", 1, false);
        var (dish, sheet) = (Item<Cookie>("Cookie"), Item<CookiesCookable>("CookiesCookable"));
        dish.Copy();
        Assert.Equal(("Oats", bowl.GetAverageTint()), (dish.MixinType, dish.Color));

        sheet.Owner.Active = true;
        for (int i = 0; i < 4; i++)
            dish.UpdateState(0); // no cutter was taken
        // Kept between the fourth and the fifth UpdateState, because the fifth one bakes. Setting
        // it back later stands for the child who goes back.
        object beforeBaking = dish.State;
        dish.UpdateState(0);
        Assert.Equal(
            ["Cloud", "Yuzette", "YuzetteFace"],
            dish.Pieces.Select(p => p.Get<CookieVisual>()!.Material!.MainTexture!.Path!.Split('/')[^2])
        );
        var baked = Assets.ByPath<StringToColorMap>("Prefabs/GameScene/RecipeItem/Colours/BakedDough")!.Get("FoodColoringBlue3");
        // Right after baking begins the colour is already the baked one but still fully
        // transparent, so only its alpha remains to be raised.
        Assert.Equal(baked.WithAlpha(0), dish.Pieces[0].Get<CookieVisual>()!.Color);
        Assert.Equal(3, ShapesOn(sheet.CookieAnchor1!.Owner).Length); // raw, baked and burnt

        dish.State = beforeBaking;
        // The sheet is cleared and the dough is back only after a frame has run with the old
        // state.
        game.Host.Frame();
        Assert.Empty(ShapesOn(sheet.Owner));
        Assert.True(dish.Owner.Child("Dough")!.Active);
        // The first call bakes again and the second leaves baking, with no frame between them. The
        // baked layer must then be fully opaque at once.
        dish.UpdateState(0);
        dish.UpdateState(0);
        Assert.Equal(1, dish.Pieces[0].Get<CookieVisual>()!.Color.A); // however little the oven has shown of it
    }

    [Fact]
    public void Powder_lies_on_what_was_in_the_bowl_until_it_is_stirred_in_or_covered()
    {
        CookingGame.Open("Cookie", "Dough");
        game.Host.Play("wait view ADD_INGREDIENTS within 20");
        var bowl = Item<Bowl>("CookieBowl");
        var mixture = (ScalableMixture)bowl.BowlContentController!.CurrentBowlContent!;
        // Adds the cups, lets one frame pass and sums the widths of all heaps, rounded to one
        // decimal. Negative cups take an ingredient out again, and each call builds on the bowl as
        // the calls before it left it.
        float OnTop(string ingredient, float cups)
        {
            bowl.AddIngredient(ingredient, cups, false);
            game.Host.Frame();
            return mixture.GetAllInChildren<PowderOnTop>().Sum(heap => MathF.Round(heap.m_Volume!.LocalScale.X, 1));
        }
        // Flour in the empty bowl is no heap, sugar on it makes one of 0.5, and milk covers that.
        // The next line takes the three out in reverse, so the sugar shows again as soon as the
        // milk is gone.
        Assert.Equal([0, 0.5f, 0], [OnTop("Flour", 1.5f), OnTop("Sugar", 0.5f), OnTop("Milk", 0.25f)]);
        Assert.Equal([0.5f, 0, 0], [OnTop("Milk", -0.25f), OnTop("Sugar", -0.5f), OnTop("Flour", -1.5f)]);
        Assert.Equal([0, 1], [OnTop("Sugar", 0.5f), OnTop("Flour", 1.5f)]);
        Assert.Equal(0.5f, mixture.m_PowderVolume!.m_Volume!.LocalScale.X, 0.01f); // the sugar does not grow with the flour
        Assert.Equal([0, 0], [OnTop("Flour", -1.5f), OnTop("Sugar", -0.5f)]);
        Assert.Equal([0, 0.5f], [OnTop("Milk", 0.25f), OnTop("Sugar", 0.5f)]);
        // After stirring, OnTop is called with zero cups only to run a frame and read the heaps;
        // the sugar that had just shown as 0.5 must be gone.
        mixture.Mix(0, 0, 1);
        Assert.Equal(0, OnTop("Milk", 0));
    }

    [Theory]
    [InlineData("Cookie", "Colour", "CUSTOM_FOOD_COLORING", false)]
    [InlineData("Cookie", "Colour", "CUSTOM_FOOD_COLORING", true)]
    [InlineData("Sushi", "RiceColour", "ADD_SUSHI_FOOD_COLORING", false)]
    public void Who_is_quicker_than_the_bottle_and_its_drop_gets_the_colour_too(string recipe, string step, string view, bool another)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view {view} within 20\nwait 2\ntouch ItemContainer2\nwait 0.5");
        var bottle = SceneObject.FindAll<FoodColoringIngredientObject>()[0];
        var place = bottle.Part.LocalPosition;
        var finger = TouchScript.PlaceOf(bottle.Part.Owner)!.Value;
        Inputs.ReportDown(1, finger);
        game.Host.Frames(2);
        Inputs.ReportMove(1, finger + new Vector2(5, 0)); // no hand is quite still
        game.Host.Frames(2);
        Inputs.ReportUp(1, finger);
        // The finger strayed by 5 while it was down, which must count as a tap and not as a drag,
        // so the bottle has not moved.
        Assert.Equal(place, bottle.Part.LocalPosition);
        Assert.True(game.Host.Until(() => bottle.TapCount == 1, 2));
        if (another)
            game.Host.Play("wait 1\ntouch ItemContainer1\nwait 0.5");
        // The step is kept before Next is touched, as the game is in another step afterwards. The
        // colour is entered only on leaving, and just once even if a second bottle was chosen in
        // between.
        var made = RecipeManager.Instance.GetCurrentRecipeStep()!;
        Assert.Empty(made.AddedItems);
        game.Host.Play($"touch Next/Button\nwait not view {view} within 15");
        Assert.Single(made.AddedItems);
    }

    /// <summary>
    /// The bottle is fetched but not tapped before Next, so the entry in AddedItems must come from
    /// its mere presence over the bowl.
    /// </summary>
    [Theory]
    [InlineData("Cookie", "Colour", "CUSTOM_FOOD_COLORING")]
    [InlineData("Sushi", "RiceColour", "ADD_SUSHI_FOOD_COLORING")]
    public void A_colour_over_the_bowl_is_there_though_no_drop_of_it_has_fallen(string recipe, string step, string view)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view {view} within 20\nwait 2\ntouch ItemContainer2\nwait 1.5");
        var made = RecipeManager.Instance.GetCurrentRecipeStep()!;
        game.Host.Play($"touch Next/Button\nwait not view {view} within 15");
        Assert.Single(made.AddedItems);
    }

    [Fact]
    public void A_colour_that_was_pulled_from_the_tray_is_the_same_the_next_time()
    {
        CookingGame.Open("Sushi", "RiceColour");
        game.Host.Play("wait view ADD_SUSHI_FOOD_COLORING within 20\nwait 2");
        // Fetches a bottle in the given manner, taps it and returns the colour index the pot has
        // then. The waits let the bottle arrive and the drop fall.
        int Choose(string how)
        {
            game.Host.Play($"{how}\nwait 1.5\ntouch SushiFoodColoring/Handle\nwait 1.5");
            return Item<SushiPot>("SushiPot").RiceColorRampIndex;
        }
        int first = Choose("drag ItemContainer2 to 300,300");
        // Shows that the index does change with the bottle; without this the last comparison would
        // also hold for an index that stays the same.
        Assert.NotEqual(first, Choose("touch ItemContainer1"));
        Assert.Equal(first, Choose("touch ItemContainer2"));
    }

    [Theory, InlineData(300, 0), InlineData(-300, 0), InlineData(0, 200), InlineData(0, -300), InlineData(-250, 200), InlineData(250, -250)]
    public void Both_whisks_of_the_mixer_stay_in_the_dough(int right, int up)
    {
        CookingGame.Open("Cookie", "Mixing");
        game.Host.Play(
            $"""
            wait view APPLIANCE_MENU within 20
            wait 1
            touch ApplianceButtonEnhanced
            wait value ElectricMixer CustomAutomaticMixingTool.IsInsideBowl = true within 15
            wait 2
            drag Mixture to Mixture {right},{up} in 0.4
            """
        );
        var dough = SceneObject.FindAll<ScalableMixture>()[0].m_LiquidVolume!;
        // The bounds belong to the dough at its present volume, so they are scaled up to the full
        // one. Half a width of 100 at scale 0.5 becomes 200 at full scale 1.
        var size = dough.Painter!.Bounds.Extents * (dough.m_Full!.LocalScale.X / dough.m_Volume!.LocalScale.X);
        var whisks = SceneObject.FindAll<CustomAutomaticMixingTool>()[0].m_TouchableObject!.Transform;
        Vector3[] feet = [new(-64, 0), new(60, 0)];
        // Measures each whisk's foot against an ellipse, where 1 is the edge. A foot at 0.6 of the
        // width and 0.7 of the height gives about 0.92 and passes; 0.95 keeps it a little inside.
        Assert.All(feet.Select(foot => whisks.ToWorld(foot) - dough.m_Full.Position), way =>
            Assert.InRange(new Vector2(way.X / size.X, way.Y / size.Y).Length, 0, 0.95f)
        );
    }

    [Fact]
    public void A_cutter_can_be_changed_until_it_has_cut()
    {
        CookingGame.Open("Cookie", "Cutter1");
        game.Host.Play(
            """
            wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 20
            wait 2
            touch ItemContainer0
            wait 2.5
            touch ItemContainer1
            wait 4
            """
        );
        // The second cutter was chosen after the first had landed. One cutter may be left at the
        // place, the heart, and its sprite must be centred on the anchor.
        var place = SceneObject.FindAll<CookieRecipeItemAnchor>().Single(a => a.AnchorType == "CookieCutter1");
        var cutter = Assert.Single(place.GetAllInChildren<CookieCutter>());
        Assert.Equal(
            (Cookie.CookieShape.Heart, place.Transform.Position.X),
            (cutter.CookieShape, cutter.CookieCutterSprite!.Transform.Position.X)
        );
        Item<Cookie>("Cookie").UpdateState(0); // the dough counts as rolled
        game.Host.Play("drag Cutter1 to Cutter1 0,-120\nwait 0.3"); // now all of it lies on the dough
        Assert.True(cutter.HasCut);
    }

    [Fact]
    public void A_cutter_cuts_below_the_place_where_it_was_let_go()
    {
        CookingGame.Open("Cookie", "Cutter1");
        game.Host.Play("wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 20\nwait 2");
        Item<Cookie>("Cookie").UpdateState(0); // the dough counts as rolled
        // The first cutter is let go at 190 and the second at 20, so their cuts should lie about
        // 170 apart. Cuts made at one common place would give 0 and fall below the 150 demanded.
        game.Host.Play(
            """
            drag ItemContainer0 to Dough 190,0
            wait 1
            drag Cutter1 to Cutter1 0,-300
            wait 4
            drag ItemContainer1 to Dough 20,0
            wait 1
            drag Cutter2 to Cutter2 0,-300
            wait 0.3
            """
        );
        Assert.InRange(Hole(Cookie.CookieShape.Star).X - Hole(Cookie.CookieShape.Heart).X, 150, 300); // right and middle

        static Vector3 Hole(Cookie.CookieShape shape) =>
            SceneObject.FindAll<CookieCutter>(true).Single(c => c.CookieShape == shape && c.HasCut).Transform.Position;
    }

    /// <summary>
    /// With 0.1 the second cutter is still on its way when pause is touched, with 3 it has had time
    /// to arrive; the way back must work in both cases.
    /// </summary>
    [Theory, InlineData(0.1f), InlineData(3)]
    public void Who_goes_back_from_the_second_cutter_cuts_with_the_first_again(float later)
    {
        CookingGame.Open("Cookie", "Cutter1");
        game.Host.Play(
            "wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 20\nwait 2\ntouch ItemContainer0\ndrag 189,493 to 189,493 to 189,193 in 4\nwait 4" // the hand is there before the cutter
        );
        game.Host.Play(
            $"touch ItemContainer1\nwait {later}\ntouch PauseButton\nwait view PAUSE_POPUP within 5\nwait 1\ntouch Back\nwait 4"
        );
        game.Host.Play("touch ItemContainer0\nwait 3\ndrag Cutter1 to Cutter1 0,-300\nwait 4");
        // The step reached is the proof: the game moves on only if the first cutter, fetched anew,
        // has cut again.
        Assert.Equal(6, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
    }

    [Fact]
    public void Who_goes_back_from_the_plate_finds_all_cookies_on_the_sheet()
    {
        CookingGame.Open("Cookie", "Arrange");
        game.Host.Play("wait view DRAG_TO_ANCHOR within 20\nwait 2\ndrag Carrier1 to Place1\nwait 1");
        // One of the three cookies has gone to the plate, which leaves two on the tray. After the
        // way back it must hang on the tray again, which makes three.
        Assert.Equal(2, ShapesOn(RecipeManager.Instance.GetRecipeItem("CookieTray")!.Owner).Length);
        game.Host.Play("touch PauseButton\nwait view PAUSE_POPUP within 5\nwait 1\ntouch Back\nwait view ADD_TO_ANCHORS within 10");
        Assert.Equal(3, ShapesOn(RecipeManager.Instance.GetRecipeItem("CookieTray")!.Owner).Length);
    }

    [Fact]
    public void Icing_stays_on_the_cookie_under_the_finger()
    {
        CookingGame.Open("Cookie", "Arrange");
        game.Host.Play("wait view DRAG_TO_ANCHOR within 20\nwait 2");
        foreach (var cookie in Item<Cookie>("Cookie").Pieces)
            cookie.Get<CookieVisual>()!.Serve();
        game.Host.Play(
            """
            drag Carrier1 to Place1
            drag Carrier2 to Place2
            drag Carrier3 to Place3
            wait view CUSTOM_ICING within 15
            wait 2
            drag Place3 -60,80 to Place3 60,80
            drag Place3 -60,0 to Place3 60,0
            """
        );
        // Sorted, because the order in which the canvases are found does not tell which cookie
        // they belong to. Both strokes crossed Place3 only, so two canvases must have no hit at
        // all.
        int[] iced = [.. SceneObject.FindAll<CustomIcingCanvas>().Select(c => c.Evaluation!.HitCount).Order()];
        Assert.Equal((0, 0, true), (iced[0], iced[1], iced[2] > 0));
        game.Host.Play("touch Next/Button\nwait view SPRINKLES within 15");
        // On leaving the step, the canvas that was iced is filled up to full alpha, and the two
        // untouched ones must stay bare.
        var filled = SceneObject.FindAll<CustomIcingCanvas>().Select(c => c.AutoFillCanvas!.SharedMaterial!.Color.A).Order();
        Assert.Equal([0, 0, 1], filled);
    }
}
