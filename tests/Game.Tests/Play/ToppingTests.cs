/*
 * Puts hats, pieces, grains and icing onto dishes and checks the canvas, the tray and what the
 * step has counted. Some tests write a small recipe of their own and start it with Start, where
 * Changed swaps a piece of text in one of the game's files; others open a step of a real recipe
 * through CookingGame.Open. Either way the game lies in the inherited field, which has to be set
 * before anything is played. Scripts move the fingers, and afterwards the tests read the
 * components in the scene directly.
 */
using Corvel.Flow;
using Corvel.Gameplay.Drawing;
using Corvel.QZB;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Play;

/// <summary>What comes onto a dish.</summary>
public sealed class ToppingTests : Workshop
{
    const string PutHatOn = "wait view ASSEMBLING within 15\nwait 2\ndrag Hat to Hat 0,-120 in 0.3\nwait 1.5\n";

    TestHost StartWithTwoHats(string inside = "")
    {
        // The same step is put in twice, so the hat of the first step is asked for again in the
        // second. Whatever is passed as inside ends up in both.
        string hat = $"""<Assembling assemblingType="Hat"><components><component name="Muffin"/></components>{inside}</Assembling>""";
        return Start(
            """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/><Component name="Cupcake" prefabName="Cupcake" type="DESSERT"/>""",
            hat + hat,
            Changed(
                "Prefabs/GameScene/Dessert/Muffin.template.xml",
                "</object>\n</object>",
                """
                </object>
                  <object name="Above" at="0 240 -3"/><object name="On" at="0 160 -3"/>
                  <object name="Hat" at="0 160 -3"><AssembleController m_AssemblingType="Hat" m_TopLayer="#Hat" m_TopLayerSeparatedAnchor="#Above" m_TopLayerAssembledAnchor="#On"/><BoxShape Size="200 80 10"/></object>
                </object>
                """
            )
        );
    }

    [Fact]
    public void A_part_that_was_put_on_can_be_put_on_again()
    {
        var host = StartWithTwoHats();
        host.Play(PutHatOn);
        // Steps count from 0, so 1 means that the first hat has led on. The script below can only
        // drag the hat again if it has come off in the meantime, and after the second step there
        // is nothing left but START.
        Assert.Equal(1, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
        host.Play(PutHatOn + "wait view START within 15");
    }

    [Fact]
    public void What_is_asked_for_at_the_end_of_a_step_happens_on_the_way_on_and_not_on_the_way_back()
    {
        var host = StartWithTwoHats("""<Actions><Action type="UpdateState" itemID="Cupcake" actionTime="end"/></Actions>""");
        host.Play(PutHatOn);
        var dish = (Cupcake)RecipeManager.Instance.GetRecipeItem("Cupcake")!;
        // One step forward has run the action once and taken the dish from EMPTY_PLATE to ICING.
        Assert.Equal(Cupcake.eState.ICING, dish.State);
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 1\nwait view ASSEMBLING within 15\nwait 1");
        // Going back from the second step must undo that change, and the same action in the step
        // being left must not run either. If it did, the dish would not be on EMPTY_PLATE again.
        Assert.Equal((0, Cupcake.eState.EMPTY_PLATE), (RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex, dish.State));
    }

    [Fact]
    public void Pieces_may_have_to_go_one_by_one()
    {
        // The attribute is replaced in the scene itself, so the real Cookie recipe runs with its
        // pieces in sequence.
        game = new CookingGame([Changed("Scenes/DragToAnchorStep.scene.xml", "_showAllHints=\"true\"", "_sequentialDrag=\"true\"")]);
        CookingGame.Open("Cookie", "Arrange");
        var host = game.Host;
        host.Play("wait view DRAG_TO_ANCHOR within 20\nwait 3");
        host.Play("drag Carrier2 to Place1\nwait 2"); // not yet
        // Carrier1 can only take Place1 here if the attempt with Carrier2 was turned away and left
        // the place free.
        host.Play("drag Carrier1 to Place1\nwait 2\ndrag Carrier2 to Place2\nwait 2\ndrag Carrier3 to Place3");
        host.Play("wait view CUSTOM_ICING within 15");
    }

    [Fact]
    public void Grains_that_fall_one_by_one_can_be_rubbed_out_or_taken_off_by_the_sponge()
    {
        var host = Start(
            """<Component name="Cupcake" prefabName="Cupcake" type="DESSERT"/>""",
            """
            <Sprinkles showTools="true" allowDrag="false"><components><component name="Cupcake" tag="SprinkleObject"/></components>
              <Tray><ScrollData name="Sprinkles" spacing="0" scrollDataPrefab="SprinklesScrollData" useClearItem="true" highlightSelected="true" defaultSelectedItemID="StarSprinkles"/></Tray>
              <Actions><Action type="UpdateState" itemID="Cupcake" actionTime="start"/><Action type="UpdateState" itemID="Cupcake" actionTime="start"/></Actions>
            </Sprinkles>
            """
        );
        host.Play("wait view SPRINKLES within 15\nwait 1.5");
        var canvas = SceneObject.FindAll<SprinklesCanvas>()[0];
        Assert.DoesNotContain(SceneObject.FindAll<RevealingCanvas>(), icing => icing.IsEnabled); // the same finger would add icing
        (BrushMode, bool, Texture?) Brush() => (canvas.BrushMode, canvas.AllowDrag, canvas.BrushTexture);
        // Keeps how the brush is set for grains, so that the whole setting, texture included, can
        // be compared once the eraser has been used and put away.
        var stars = Brush();
        Assert.Equal((BrushMode.Blend, false), (stars.Item1, stars.Item2));
        host.Play("touch Eraser\nwait 0.3\nexpect object Eraser/Check\nexpect not object Sprinkles/Check");
        Assert.Equal((BrushMode.Erase, true), (canvas.BrushMode, canvas.AllowDrag));
        host.Play("drag Icing -40,0 to Icing +40,0\nand hold 250,600 for 0.1"); // a hand that rests beside the cake
        // The stroke ends 40 to the right of the middle of the icing. The hand resting at 250,600
        // must not be taken for it, or the last position would not lie in the right half.
        Assert.True(canvas.LastCanvasPosition.X > canvas.CanvasSize / 2f);
        host.Play("touch Sprinkles\nwait 0.3\nexpect object Sprinkles/Check\nexpect not object Eraser/Check");
        Assert.Equal(stars, Brush());

        host.Play("drag ItemContainer4 to Icing\nwait 0.5\ntouch Icing");
        var sprinkled = RecipeManager.Instance.GetCurrentRecipeStep()!.AddedItems;
        Assert.Single(sprinkled);
        var sponge = SceneObject.FindAll<ItemContainer>().Find(place => place.ItemID == CustomSprinklesStepView.CLEAR_BUTTON_ITEMID)!;
        // The tap on the sponge is handed straight to the view, so it does not matter whether the
        // sponge is in sight in the tray. The rub that follows must then empty what the step has
        // counted.
        SceneObject.FindAll<CustomSprinklesStepView>()[0].OnItemTouchTap(sponge);
        host.Play("drag Icing -40,0 to Icing 40,0");
        Assert.Empty(sprinkled);
    }

    [Fact]
    public void Who_still_taps_on_the_arrow_does_not_call_the_tool_behind_it()
    {
        game = new CookingGame();
        CookingGame.Open("Milkshake", "GlassSelection");
        game.Host.Play("wait view ADD_TO_ANCHORS within 20\nwait 1\ntouch ItemContainer2\nwait 1");
        // Both places are noted while the arrow is still there: place in the scene, to compare
        // with the tool, and arrow on the screen, for the finger. Twelve touches with 0.4 seconds
        // after each go on for about five seconds, well into the next view.
        var place = SceneObject.Find("Next")!.Child("Button")!.Transform.Position;
        var arrow = TouchScript.PlaceOf(SceneObject.Find("Next")!.Child("Button")!)!.Value;
        game.Host.Play($"repeat 12\ntouch {arrow.X:0},{arrow.Y:0}\nwait 0.4\nend\nexpect view CUSTOM_ICING");
        // Had one of the late taps reached the icing tool, it would have come to where the arrow
        // was.
        Assert.True(Vector2.Distance(SceneObject.FindAll<IcingTool>()[0].m_ToolVisual!.Position, place) > 200);
    }

    [Theory]
    [InlineData("Cupcake", "CustomIcing", "", "Icing")]
    [InlineData("Cupcake", "Sprinkles", "", "Icing")]
    [InlineData(
        "Lunchbox",
        "LunchBoxShape",
        "touch ItemContainer0\nwait 1\ntouch Next/Button\nwait view LUNCH_BOX_DRAWING\nwait 1",
        "Paint"
    )]
    public void A_tool_works_over_the_dish_in_the_hand_that_has_pulled_it_out_of_the_tray(
        string recipe,
        string step,
        string before,
        string dish
    )
    {
        game = new CookingGame();
        CookingGame.Open(recipe, step);
        game.Host.Play("wait object ItemContainer2 within 20\nwait 2\n" + before);
        // Pulling 140 sideways takes something out of the tray without bringing it over the dish,
        // so nothing may be painted yet.
        game.Host.Play("drag ItemContainer1 to ItemContainer1 -140,0\nwait 1");
        Assert.False(IsPainted());
        string? tool = SceneObject.Find("ItemContainer2")!.Get<ItemContainer>()!.ItemID;
        game.Host.Play($"drag ItemContainer2 to {dish}\nwait 1");
        Assert.True(IsPainted());
        // The name was read from the place before the drag. The tray must now mark that same item
        // as chosen, though it was pulled and not tapped.
        Assert.Equal(tool, SceneObject.FindFirst<BakingTrayController>()!.TrayDataController!.CurrentScrollData!.HighlightedItemId);
        float place = SceneObject.Find("ItemContainer2")!.Transform.Position.Y;
        // A drag along the tray, not out of it, has to scroll it. ItemContainer2 must go along by
        // more than 50, although another place was touched.
        game.Host.Play("drag ItemContainer3 to ItemContainer3 0,200 in 0.3");
        Assert.True(SceneObject.Find("ItemContainer2")!.Transform.Position.Y > place + 50); // the tray can still be pushed
        static bool IsPainted() => SceneObject.FindAll<TouchableCanvas>().Exists(canvas => canvas.WasLastTouchInsideTexture);
    }

    [Fact]
    public void A_stroke_that_ends_when_the_other_hand_brings_a_bag_counts_in_its_own_colour()
    {
        game = new CookingGame();
        CookingGame.Open("Cake", "Filling");
        game.Host.Play("wait view CUSTOM_ICING within 20\nwait 2");
        var tray = SceneObject.FindFirst<BakingTrayController>()!.TrayDataController!;
        string first = tray.CurrentScrollData!.HighlightedItemId!;
        string second = SceneObject.Find("ItemContainer2")!.Get<ItemContainer>()!.ItemID!;
        // The first stroke lasts two seconds, and the second hand arrives with its bag after half
        // a second, in the middle of it. The stroke so far has to count for the first colour and
        // what follows for the second, which gives one each, in that order.
        game.Host.Play("drag Icing -80,0 to Icing 80,0 in 2\nand drag ItemContainer2 to Icing in 0.5\nwait 1");
        Assert.Equal(
            [(first, 1), (second, 1)],
            RecipeManager.Instance.GetCurrentRecipeStep()!.AddedItems.Select(i => (i.Key, (int)i.Value))
        );
    }

    [Fact]
    public void The_arrow_ices_what_was_left_plain()
    {
        var host = Start(
            """<Component name="Cupcake" prefabName="Cupcake" type="DESSERT"/>""",
            """
            <CustomIcing autoCompleteOnNext="true" showNextButton="true"><components><component name="Cupcake" tag="IcingObject"/></components>
              <Appliances applianceType="IcingTool"><Appliance name="IcingBag"/></Appliances>
              <Tray><ScrollData name="IcingColours" itemPrefab="ColourScrollDataItem" defaultSelectedItemID="Pink"><ScrollItem name="Pink"/></ScrollData></Tray>
              <Actions><Action type="UpdateState" itemID="Cupcake" actionTime="start"/></Actions>
            </CustomIcing>
            """
        );
        host.Play("wait view CUSTOM_ICING within 15\nwait 2");
        var canvas = SceneObject.FindAll<CustomIcingCanvas>()[0];
        // The canvas that fills in the rest must be off beforehand; otherwise its being on after
        // the arrow would prove nothing. The arrow is followed by only 0.1 seconds, so it is
        // looked at while the step is still ending.
        Assert.False(canvas.AutoFillCanvas!.Enabled);
        host.Play("touch Next/Button\nwait 0.1");
        Assert.True(canvas.AutoFillCanvas.Enabled);
    }
}
