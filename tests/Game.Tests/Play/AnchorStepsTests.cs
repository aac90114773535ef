/*
 * Plays short cooking recipes by script and checks which plate or pick lies on which place of a
 * dish, what the tray offers and when a step lets the child go on. Most tests let Step write the
 * XML of a step, let Start wrap it in a recipe with the made-up dish and load it, and then send
 * touches and drags through Host.Play. In and Offered read the result from the running scene.
 * Three tests open a recipe of the game with CookingGame.Open instead. Managers and scene are
 * reached statically, so a test looks at them while its game, held in a using, still runs.
 */
using Corvel.QZB;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Play;

/// <summary>Things from a tray on the places of a dish, and its lid on top.</summary>
public sealed class AnchorStepsTests
{
    /// <summary>
    /// The order matters, because the tests choose by number: ItemContainer0 gives PlateWhite,
    /// ItemContainer1 PlateBlue and ItemContainer2 PlatePink.
    /// </summary>
    const string Tray =
        """<Tray><ScrollData name="Plates" spacing="0" spriteAtlas="Plates"><ScrollItem name="PlateWhite"/><ScrollItem name="PlateBlue"/><ScrollItem name="PlatePink"/></ScrollData></Tray>""";
    /// <summary>
    /// One Big place, two Small ones and a lid that is dragged from Up to Down, 150 lower. The
    /// boxes of the Small places are 100 wide with centres at -100 and 100, so they span -150 to
    /// -50 and 50 to 150 with a gap between them. A drop can therefore be clearly on one, on the
    /// other or on neither.
    /// </summary>
    const string Dish = """
        <object name="Stick">
          <Dessert/>
          <object name="Place"><RecipeItemAnchor m_AnchorType="Big"/></object>
          <object name="Small1" at="-100 0"><RecipeItemAnchor m_AnchorType="Small"/><BoxShape Size="100 100 10"/></object>
          <object name="Small2" at="100 0"><RecipeItemAnchor m_AnchorType="Small"/><BoxShape Size="100 100 10"/></object>
          <object name="Down" at="0 -50"/><object name="Up" at="0 100"/>
          <object name="Lid" at="0 100 -20">
            <SnapToAnchorAssembleController m_AssemblingType="Lid" m_TopLayer="#" m_TopLayerSeparatedAnchor="#Up" m_TopLayerAssembledAnchor="#Down" m_MoveType="DRAG" m_DragSnapThreshold="20"/>
            <BakingTouchableObject/><BoxShape Size="200 200 10"/>
          </object>
        </object>
        """;

    /// <summary>
    /// Takes the steps as raw XML and returns a game with the recipe already loaded. The caller
    /// owns that game and has to dispose it.
    /// </summary>
    static CookingGame Start(string steps)
    {
        string recipe =
            $"""<recipe exitAction="HOME"><Components><Component name="Stick" prefabName="Stick" type="DESSERT"/></Components><steps>{steps}</steps></recipe>""";
        var small = new[] { "PlateWhite", "PlateBlue", "PlatePink" }.Select(name =>
            ($"Prefabs/GameScene/Small/{name}.template.xml", $"<object name=\"{name}\"/>")
        );
        var game = new CookingGame([("XML/Recipes/Sticks.xml", recipe), ("Prefabs/GameScene/Dessert/Stick.template.xml", Dish), .. small]);
        Assert.True(RecipeManager.Instance.LoadRecipe("Sticks"));
        return game;
    }

    /// <summary>
    /// The attributes go into the tag as they stand, so they must bring their own quotes. The Tray
    /// is put in word for word, which lets a test swap it with Replace.
    /// </summary>
    static string Step(string kind, string attributes) =>
        $"""<{kind} itemPrefabPath="AnchorItems/Plates" {attributes}><components><component name="Stick" tag="AnchorObject"/></components>{Tray}</{kind}>""";

    /// <summary>
    /// Gives an empty string for a place that is still free. A place that does not exist, or has no
    /// anchor, makes the test fail with an exception.
    /// </summary>
    static string In(string place) => SceneObject.Find(place)!.Get<RecipeItemAnchor>()!.ItemId;

    [Fact]
    public void Who_taps_on_in_the_tray_after_the_arrow_gets_on_all_the_same()
    {
        using CookingGame game = new();
        CookingGame.Open("Sushi", "ChopsticksSelection");
        game.Host.Play("wait view ADD_TO_ANCHORS within 15\nwait 1\ntouch ItemContainer0\nwait 1");
        // The screen positions are taken while the tray is still there. The later taps go to bare
        // coordinates and need no ItemContainer to be found after Next is touched.
        var camera = Corvel.Cameras.CameraManager.Instance.GUICamera!;
        var items = Enumerable
            .Range(0, 2)
            .Select(i => camera.WorldToScreen(SceneObject.Find($"ItemContainer{i}")!.Transform.Position))
            .ToArray();
        game.Host.Play("touch ItemContainer1\nand touch Next/Button");
        // Ten taps alternate between the two spots. The invariant format and the rounding to whole
        // numbers keep the comma free to part X from Y.
        for (int i = 0; i < 10; i++)
            game.Host.Play(FormattableString.Invariant($"touch {items[i % 2].X:0},{items[i % 2].Y:0}"));
        // Step 11 is the one with the tray, so any other index means that the taps have not kept
        // the recipe there.
        Assert.NotEqual(11, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
    }

    [Fact]
    public void A_second_set_of_places_follows_the_first()
    {
        using var game = Start(Step("KebabAddToAnchors", """anchorType="Big" anchorType2="Small" itemPrefabPath2="Small" """));
        game.Host.Play("wait view KEBAB_ADD_TO_ANCHORS within 15\nwait 1");
        // Place is alone in its set and shows the latest tap. The Small places take turns: the
        // first tap fills Small1, the second Small2, the third replaces Small1 again and the
        // fourth Small2, so each keeps its plate for two taps.
        foreach (
            var (tap, expected) in ((int, string[])[])
                [
                    (0, ["PlateWhite", "PlateWhite", ""]),
                    (1, ["PlateBlue", "PlateWhite", "PlateBlue"]),
                    (2, ["PlatePink", "PlatePink", "PlateBlue"]),
                    (0, ["PlateWhite", "PlatePink", "PlateWhite"]),
                ]
        )
        {
            game.Host.Play($"touch ItemContainer{tap}\nwait 0.5");
            Assert.Equal(expected, (IEnumerable<string>)[In("Place"), In("Small1"), In("Small2")]);
        }
        // The count covers both sets and only what lies there now: white on Place and Small2 makes
        // 2, pink on Small1 makes 1, and blue, which was replaced everywhere, is gone. Sorting
        // keeps the check free of the order in the dictionary.
        Assert.Equal(
            [("PlatePink", 1f), ("PlateWhite", 2f)],
            RecipeManager.Instance.GetCurrentRecipeStep()!.AddedItems.Select(i => (i.Key, i.Value)).Order()
        );
        game.Host.Play("touch Next/Button\nwait view START within 20");
    }

    [Fact]
    public void A_drop_is_for_the_place_below_it_though_another_is_free()
    {
        using var game = Start(Step("AddToAnchors", """anchorType="Small" """));
        game.Host.Play("wait view ADD_TO_ANCHORS within 15\nwait 1");
        // The second drop is off centre but still within the box of Small1, so it replaces the
        // white plate although Small2 is empty. The third ends 140 below the centre, outside the
        // box, and changes nothing.
        foreach (
            var (drag, expected) in ((string, string[])[])
                [
                    ("ItemContainer0 to Small1", ["PlateWhite", ""]),
                    ("ItemContainer1 to Small1 +30,20", ["PlateBlue", ""]),
                    ("ItemContainer2 to Small1 0,-140", ["PlateBlue", ""]),
                    ("ItemContainer2 to Small2", ["PlateBlue", "PlatePink"]),
                ]
        )
        {
            game.Host.Play($"drag {drag}\nwait 0.6");
            Assert.Equal(expected, (IEnumerable<string>)[In("Small1"), In("Small2")]);
        }
    }

    [Fact]
    public void A_tap_leaves_the_picks_that_the_child_has_put_there_or_pushed_in()
    {
        using var game = new CookingGame();
        CookingGame.Open("Sandwich", "CocktailPicksSelection");
        game.Host.Play("wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 20\nwait 2");
        // A tap fills each place except those filled by a drag or already pushed in. PickTop keeps
        // its dragged bunny while heart and star are tapped. When the bunny itself is tapped,
        // PickTop counts as tapped too, so the umbrella then replaces it. PickLeft was pushed in
        // with a heart and keeps it to the end.
        foreach (
            var (doing, expected) in ((string, string[])[])
                [
                    ("drag ItemContainer4 to PickTop", ["PickBunny", "", "", ""]),
                    ("touch ItemContainer1", ["PickBunny", "PickHeart", "PickHeart", "PickHeart"]),
                    ("drag PickLeft/Stick to PickLeft/Stick 0,-160", ["PickBunny", "PickHeart", "PickHeart", "PickHeart"]),
                    ("touch ItemContainer2", ["PickBunny", "PickHeart", "PickStar", "PickStar"]),
                    ("touch ItemContainer4", ["PickBunny", "PickHeart", "PickBunny", "PickBunny"]),
                    ("touch ItemContainer3", ["PickUmbrella", "PickHeart", "PickUmbrella", "PickUmbrella"]),
                ]
        )
        {
            game.Host.Play(doing + "\nwait 1");
            Assert.Equal(expected, Picks());
        }
        // PickLeft is in already, so these three complete the step. Coming back from SLICING must
        // free all four again, or the two taps below could not turn each into a star.
        foreach (string pick in (string[])["PickBottom", "PickTop", "PickRight"])
            game.Host.Play($"drag {pick}/Stick to {pick}/Stick 0,-160");
        game.Host.Play("wait view SLICING within 15\nwait 1\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back");
        game.Host.Play("wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 20\nwait 2\ntouch ItemContainer1\nwait 1\ntouch ItemContainer2");
        Assert.Equal(["PickStar", "PickStar", "PickStar", "PickStar"], Picks()); // also the one that was in the hand last

        static IEnumerable<string> Picks() =>
            ((string[])["PickTop", "PickLeft", "PickRight", "PickBottom"]).Select(pick =>
                SceneObject.Find(pick)!.GetInChildren<RecipeItemAnchor>()!.ItemId
            );
    }

    [Fact]
    public void A_pick_that_was_half_in_when_the_other_hand_chose_another_kind_can_be_pushed_home()
    {
        using var game = new CookingGame();
        CookingGame.Open("Sandwich", "CocktailPicksSelection");
        game.Host.Play("wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 20\nwait 2\ntouch ItemContainer1\nwait 1");
        var finger = TouchScript.PlaceOf(SceneObject.Find("PickLeft")!.Child("Stick")!)!.Value;
        // Finger 1 is reported by hand because it has to stay down while Play makes a touch of its
        // own. The frames in between let the game notice the press before the finger moves.
        Inputs.ReportDown(1, finger);
        game.Host.Frames(3);
        // The assignment also moves the variable, so the finger is lifted further down at the very
        // spot it was moved to.
        Inputs.ReportMove(1, finger -= new Vector2(0, 60));
        game.Host.Play("touch ItemContainer2\nwait 0.5");
        Inputs.ReportUp(1, finger);
        game.Host.Play("wait 0.5\ndrag PickLeft/Stick to PickLeft/Stick 0,-160");
        Assert.True(SceneObject.Find("PickLeft")!.GetInChildren<AssembleController>()!.IsAssembled);
    }

    /// <summary>
    /// With one of two places filled, the hand is absent after 4 seconds and must come within 5
    /// more, so after 9 at the latest. That is why the full dish is watched for 9 seconds as well
    /// before the hand is said to stay away.
    /// </summary>
    [Fact]
    public void A_hand_shows_the_tray_to_who_rests_while_a_place_is_free()
    {
        using var game = Start(Step("AddToAnchors", """anchorType="Small" """));
        game.Host.Play("wait view ADD_TO_ANCHORS within 15\nwait 1\ntouch ItemContainer0\nwait 4\nexpect not object Pointing");
        game.Host.Play("wait object Pointing within 5\ntouch ItemContainer1\nwait object Next/Button within 3\nwait 9");
        game.Host.Play("expect not object Pointing");
    }

    [Fact]
    public void What_a_step_has_put_on_is_not_offered_in_the_next()
    {
        string step = Step("AddToAnchorsAndAssemble", """anchorType="Big" assemblingType="Lid" excludePreviousIngredient="true" """);
        // The second step differs only by clearHiddenList, which is slipped in before the
        // attribute that both share.
        using var game = Start(step + step.Replace("excludePrev", "clearHiddenList=\"true\" excludePrev"));
        game.Host.Play(
            "wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 15\nwait 1\ntouch ItemContainer1\nwait 0.5\nexpect not object Next/Button"
        );
        // A plate that is merely chosen is still offered, as the step is not finished. The lid has
        // to close first, and no Next button appears for it.
        Assert.Equal(["PlateBlue", "PlatePink", "PlateWhite"], Offered());
        // A push of 60 is too short and leaves the recipe at step 0, while one of 120 closes the
        // lid and leads on. Only then is PlateBlue missing from the tray.
        game.Host.Play("drag Lid to Lid 0,-60\nwait 0.5");
        Assert.Equal(0, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
        game.Host.Play("drag Lid to Lid 0,-120\nwait 3\nwait view ADD_TO_ANCHORS_AND_ASSEMBLE within 15\nwait 1");
        Assert.Equal(["PlatePink", "PlateWhite"], Offered());
        game.Host.Play("touch ItemContainer1\nwait 0.5\ndrag Lid to Lid 0,-180\nwait view START within 20");
    }

    /// <summary>
    /// Going back to the plates finds both places full, so Next can be touched without choosing
    /// again. Going back to the lid finds its plate still there, so pushing the lid is enough. Both
    /// depend on removeItemOnReset being false.
    /// </summary>
    [Fact]
    public void Who_comes_back_to_places_that_stay_full_can_go_on()
    {
        string plates = Step("AddToAnchors", "anchorType=\"Small\" removeItemOnReset=\"false\"");
        string lid = Step("AddToAnchorsAndAssemble", "anchorType=\"Big\" assemblingType=\"Lid\" removeItemOnReset=\"false\"");
        using var game = Start(plates + lid + plates);
        const string AtPlates = "wait view ADD_TO_ANCHORS within 15\nwait 1\n";
        const string AtLid = "wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 15\nwait 1\n";
        const string GoBack = "touch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back\n";
        game.Host.Play(AtPlates + "touch ItemContainer0\nwait 0.5\ntouch ItemContainer1\nwait 1\ntouch Next/Button");
        game.Host.Play(AtLid + GoBack + AtPlates + "touch Next/Button");
        game.Host.Play(AtLid + "touch ItemContainer1\nwait 0.5\ndrag Lid to Lid 0,-180");
        game.Host.Play(AtPlates + GoBack + AtLid + "drag Lid to Lid 0,-180\n" + AtPlates);
    }

    [Fact]
    public void What_a_child_who_comes_back_takes_again_counts_for_each_place()
    {
        using var game = Start(Step("AddToAnchors", """anchorType="Small" """) + Step("KebabAddToAnchors", """anchorType="Big" """));
        const string Choose = "wait view ADD_TO_ANCHORS within 15\nwait 1\ntouch ItemContainer0\nwait 0.5\ntouch ItemContainer0\nwait 1\n";
        game.Host.Play(Choose + "touch Next/Button\nwait view KEBAB_ADD_TO_ANCHORS within 15\nwait 1");
        game.Host.Play("touch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back\n" + Choose);
        // Two places hold a white plate, so the count is 2. Adding the two visits together would
        // give 4.
        Assert.Equal(2, RecipeManager.Instance.GetCurrentRecipeStep()!.AddedItems["PlateWhite"]);
    }

    [Fact]
    public void A_tray_can_offer_what_was_used_before()
    {
        string step = Step("KebabAddToAnchors", """anchorType="Small" stepNickName="First" """);
        string tray = """<Tray><ScrollData name="Used" spacing="0" loadFromItemsAddedInStep="First"/></Tray>""";
        // Only the tray of the second step is exchanged. Its items come from the step nicknamed
        // First, where white and pink were taken and blue was not.
        using var game = Start(step + Step("AddToAnchors", """anchorType="Big" """).Replace(Tray, tray));
        game.Host.Play("wait view KEBAB_ADD_TO_ANCHORS within 15\nwait 1\ntouch ItemContainer0\nwait 0.5\ntouch ItemContainer2\nwait 1");
        game.Host.Play("touch Next/Button\nwait view ADD_TO_ANCHORS within 15\nwait 1");
        Assert.Equal(["PlatePink", "PlateWhite"], Offered());
    }

    /// <summary>
    /// Sorted by name, so the expected lists are alphabetical and say nothing of the order in the
    /// tray.
    /// </summary>
    static IEnumerable<string?> Offered() => SceneObject.FindAll<ScrollDataItem>(true).Select(i => (string?)i.ItemID).Order();

    /// <summary>
    /// Each row names something the dish lacks, and the recipe must complain and still run to its
    /// end. Only the row with chooses set needs a tap first, because its Big place exists and just
    /// the part to assemble is missing.
    /// </summary>
    [Theory]
    [InlineData("AddToAnchors", "anchorType=\"Nowhere\"", "The dish has no place", false)]
    [InlineData("AddToAnchorsAndAssemble", "anchorType=\"Big\" assemblingType=\"Nothing\"", "The dish has no part", true)]
    [InlineData("Assembling", "assemblingType=\"Nothing\"", "The dish has no part", false)]
    [InlineData("SandwichSplit", "", "There is no sandwich", false)]
    public void Nobody_is_stuck_where_a_part_is_missing(string kind, string attributes, string complaint, bool chooses)
    {
        using var game = Start(Step(kind, attributes));
        game.Host.Expect(complaint);
        if (chooses)
            game.Host.Play("wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 15\nwait 1\ntouch ItemContainer1");
        game.Host.Play("wait view START within 30");
        Assert.Null(RecipeManager.Instance.Recipe);
    }
}
