/*
 * Plays the cutting steps: food is chosen from a tray, cut with a knife or a cutter, and falls
 * into the dish. There are three ways to set up a test. Open writes a small recipe of its own with
 * one cutting step and an empty one after it, CookingGame.Open enters a step of a real recipe, and
 * Make copies single prefabs without any recipe. Progress is mostly read from SlicingSequence,
 * whose CurrentSliceSection moves on with the cuts, and from the pot and the step, which list what
 * was added.
 */
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Sprites;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Play;

/// <summary>From the tray onto the board, from the board into the dish.</summary>
public sealed class CuttingTests : IDisposable
{
    /// <summary>
    /// Built inside each test, because the files to write differ; it is null if a test fails before
    /// that, so Dispose allows for it.
    /// </summary>
    CookingGame? game;

    public void Dispose() => game?.Dispose();

    const string Knives =
        """<Appliances applianceType="Knife"><Appliance name="FineKnife"/><Appliance name="RegularKnife"/></Appliances>""";
    /// <summary>
    /// Stands in the cutting step as well as in the empty one, which keeps the pot in use after the
    /// cutting.
    /// </summary>
    const string Pot = """<components><component name="SoupPot"/></components>""";

    /// <summary>
    /// Builds the game, loads the recipe and returns its cutting step once the view is open. The
    /// attributes and the inner XML go into that step as they are. The tray offers carrot, potato
    /// and tomato as ItemContainer0 to 2. Reaching the view EMPTY means that the cutting step has
    /// been passed.
    /// </summary>
    DynamicIngredientCuttingRecipeStep Open(string attributes, string inside)
    {
        game = new(
            (
                "XML/Recipes/Small.xml",
                $"""
                <recipe exitAction="HOME">
                  <Components><Component name="SoupPot" prefabName="SoupPot" type="BOWL"/></Components>
                  <steps>
                    <DynamicIngredientCutting {attributes}>{inside}
                      <Tray><ScrollData name="Vegetables" spacing="0" spriteAtlas="Ingredients"><ScrollItem name="Carrot"/><ScrollItem name="Potato"/><ScrollItem name="Tomato"/></ScrollData></Tray>
                    </DynamicIngredientCutting>
                    <Empty text="Done">{Pot}</Empty>
                  </steps>
                </recipe>
                """
            )
        );
        Assert.True(RecipeManager.Instance.LoadRecipe("Small"));
        game.Host.Play("wait view DYNAMIC_INGREDIENT_CUTTING within 15\nwait 2");
        return (DynamicIngredientCuttingRecipeStep)RecipeManager.Instance.GetCurrentRecipeStep()!;
    }

    /// <summary>
    /// Needs the FineKnife to be chosen and a fresh food on the board that has three cuts. The
    /// pause between two strokes gives the knife time to be ready for the next one.
    /// </summary>
    const string CutThrough = """
        drag FineKnife/Handle to First/Way/End
        wait 1
        drag FineKnife/Handle to Second/Way/End
        wait 1
        drag FineKnife/Handle to Third/Way/End
        """;

    [Fact]
    public void Only_what_is_cut_through_falls_into_the_pot_and_leaves_it_when_the_child_goes_back()
    {
        // With a minimum of 1 the Next button comes after the first food; with a maximum of 3 the
        // step leads on by itself after the third.
        var step = Open(
            """removeUsedItemsFromScrollData="true" minNumberOfIngredientToAdd="1" maxNumberOfIngredientToAdd="3" """,
            Pot + Knives
        );
        var pot = (Bowl)RecipeManager.Instance.BowlsInRecipe!["SoupPot"];
        game!.Host.Play(
            $"""
            touch ItemContainer0
            wait 1
            touch ApplianceButton
            wait 1
            drag FineKnife/Handle to First/Way/End
            wait 1
            touch ItemContainer1
            wait 1
            {CutThrough}
            wait object Next/Button within 15
            wait 1
            """
        );
        // The carrot got one of its three cuts before the potato took its place, so only the
        // potato has arrived.
        Assert.Equal(["Potato"], pot.CurrentIngredientsInBowl.Keys);
        Assert.Equal(["Potato"], step.AddedIngredients.Keys);
        game.Host.Play(
            $"""
            touch ItemContainer0
            wait 1
            {CutThrough}
            wait 2
            wait object Next/Button within 15
            wait 1
            """
        );
        // The carrot that was just used is missing from the tray, while the potato is offered
        // again. Containers without an ID are left out.
        Assert.Equal(["Potato", "Tomato"], SceneObject.FindAll<ItemContainer>().Select(c => c.ItemID).Where(id => id?.Length > 0).Order());
        game.Host.Play(
            $"""
            touch ItemContainer0
            wait 1
            {CutThrough}
            wait view EMPTY within 20
            wait 1
            """
        );
        // Three foods were cut but there are only two keys: the one taken last from container 0
        // was a second potato. The step keeps the order of adding; the pot's keys are sorted, so
        // their order does not matter.
        Assert.Equal(["Potato", "Carrot"], step.AddedIngredients.Keys);
        Assert.Equal(["Carrot", "Potato"], pot.CurrentIngredientsInBowl.Keys.Order());
        // The way back leads through the pause popup. Returning to the cutting must take the food
        // out of all three places that record it: the pot, the step and the recipe's current
        // ingredients.
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        game.Host.Play("wait view PAUSE_POPUP\ntouch Back\nwait view DYNAMIC_INGREDIENT_CUTTING within 15");
        Assert.Empty(pot.CurrentIngredientsInBowl);
        Assert.Empty(step.AddedIngredients);
        Assert.DoesNotContain("Potato", RecipeManager.Instance.CurrentRecipeIngredients.Keys);
    }

    [Theory]
    [InlineData("drag RegularKnife/Handle to First/Way/End in 0.3\nwait 2", true)]
    [InlineData("hold 60,60 for 1\nand drag RegularKnife/Handle to First/Way/End in 0.3\nwait 2", true)] // a thumb rests on the picture
    [InlineData("touch RegularKnife/Handle", false)]
    [InlineData("drag First/Way/End to First/Way/Start in 0.4", false)]
    [InlineData("drag RegularKnife/Handle to RegularKnife/Handle 150,0 in 0.4", false)]
    public void Only_a_stroke_along_the_cut_cuts_and_the_arrow_shows_it(string touches, bool cuts)
    {
        // With a single knife in the list the script needs no touch on the ApplianceButton, unlike
        // with the two in Knives.
        Open("", Pot + """<Appliances applianceType="Knife"><Appliance name="RegularKnife"/></Appliances>""");
        game!.Host.Play($"touch ItemContainer0\nwait 1\n{touches}\nwait 0.7");
        var food = SceneObject.FindFirst<SlicingSequence>()!;
        // A cut shows in the sequence having left its first section. A mere touch, a stroke
        // without the knife and a stroke sideways must leave it there.
        Assert.Equal(cuts, food.CurrentSliceSection != food.m_SliceSections[0]);
        game.Host.Until(() => SceneObject.Find("HintArrow(Clone)") is { ActiveInScene: true }, 1);
    }

    [Fact]
    public void No_arrow_shows_a_cut_that_the_knife_finishes_by_itself()
    {
        Open("", Pot + """<Appliances applianceType="Knife"><Appliance name="RegularKnife"/></Appliances>""");
        // The stroke takes only 0.2 seconds, and the script returns at once, so the knife is still
        // finishing the cut when the watching begins.
        game!.Host.Play("touch ItemContainer0\nwait 1\ndrag RegularKnife/Handle to First/Way/End in 0.2");
        var food = SceneObject.FindFirst<SlicingSequence>()!;
        var arrow = SceneObject.FindFirst<SliceArrow>()!.Owner.Child("Picture")!;
        bool isShown = false;
        Assert.True(
            game.Host.Until(
                () =>
                {
                    // Gathered at every look, because an arrow that appears briefly and is gone
                    // again when the cut is done would escape a single check at the end.
                    isShown |= arrow.Active;
                    return food.CurrentSliceSection != food.m_SliceSections[0];
                },
                5
            )
        );
        Assert.False(isShown);
    }

    [Fact]
    public void A_knife_in_the_middle_of_a_stroke_leaves_with_the_board()
    {
        game = new();
        CookingGame.Open("Pizza", "Toppings");
        // The first topping is cut to the end with three strokes, so Next appears. The second gets
        // one quick stroke, which takes Next away again. The way back is then taken at once, while
        // the knife is still moving.
        game.Host.Play(
            """
            wait object ItemContainer2 within 20
            wait 2
            touch ItemContainer2
            wait 1
            repeat 3
            drag RegularKnife/Handle to RegularKnife/Handle 0,-350
            wait 3.2
            end
            wait object Next/Button within 15
            wait 1
            touch ItemContainer0
            wait 1
            drag RegularKnife/Handle to RegularKnife/Handle 0,-350 in 0.2
            expect not object Next/Button # the rest would stay out of the dish
            touch PauseButton
            wait view PAUSE_POPUP
            wait 0.5
            touch Panel/Back
            """
        );
        var board = SceneObject.FindFirst<IngredientCuttingSceneSetup>()!.m_CuttingBoard!.Transform;
        var knife = SceneObject.FindFirst<CuttingTool>()!.Transform;
        float start = board.Position.X;
        // Waits until the board has moved 50, so that the distance to the knife is taken during
        // the ride and not while both are at rest.
        Assert.True(game.Host.Until(() => board.Position.X > start + 50, 5));
        var onBoard = knife.Position - board.Position;
        Assert.True(game.Host.Until(() => board.Position.X > start + 300, 5));
        // Over the next 250 or so of the way the knife may shift by no more than 0.1 against the
        // board, which holds only if it rides along.
        Assert.Equal(0, (knife.Position - board.Position - onBoard).Length, 0.1f);
    }

    [Theory]
    [InlineData("touch ItemContainer1\nwait 0.05\ntouch ItemContainer4")]
    [InlineData("touch ItemContainer1\nwait 0.1\ndrag ItemContainer4 to ItemContainer4 +6,6 in 0.25")]
    [InlineData("touch ItemContainer1\nand hold ItemContainer2 for 0.3\ntouch ItemContainer4")]
    public void Of_two_quick_choices_the_second_lies_uncut_on_the_board(string touches)
    {
        game = new();
        CookingGame.Open("Burger", "Bun");
        game.Host.Play($"wait object ItemContainer4 within 20\nwait 2\n{touches}\nwait 2");
        // Fails for two foods as well as for none, so the first choice must have left the scene
        // completely.
        var bun = Assert.Single(SceneObject.FindAll<SlicingSequence>());
        string chosen = SceneObject.Find("ItemContainer4")!.Get<ItemContainer>()!.ItemID!;
        // Only the beginning is compared, since the name of the object on the board may be longer
        // than the ID in the tray.
        Assert.StartsWith(chosen, bun.Name, StringComparison.Ordinal);
        // Uncut means two things here: the sequence still stands at its first section, and that
        // section waits for the knife.
        Assert.Same(bun.m_SliceSections[0], bun.CurrentSliceSection);
        Assert.True(bun.CurrentSliceSection!.IsKnifeAwaited);
    }

    [Fact]
    public void What_is_half_cut_leaves_behind_what_takes_its_place()
    {
        game = new();
        CookingGame.Open("Soup", "Vegetables");
        // Ends with the touch and no pause after it, because both foods have to be in the scene:
        // the half-cut carrot on its way out and the potato coming in.
        game.Host.Play(
            """
            wait view DYNAMIC_INGREDIENT_CUTTING within 20
            wait 2
            touch ItemContainer0
            wait 1
            drag RegularKnife/Handle to First/Way/End in 0.3
            wait 0.2
            touch ItemContainer1
            """
        );
        // A greater Z lies further back. The foremost piece of the carrot must be behind the
        // rearmost of the potato, or the two would be drawn through each other.
        Assert.True(DepthsOf("Carrot").Min() > DepthsOf("Potato").Max());

        // Looks only at pictures that are drawn. Single demands exactly one such food in the
        // scene, and Min and Max throw if none of its pictures is visible.
        static IEnumerable<float> DepthsOf(string food) =>
            SceneObject
                .FindAll<SlicingSequence>()
                .Single(found => found.Name.StartsWith(food, StringComparison.Ordinal))
                .Owner.GetAllInChildren<CorvelSprite>()
                .Where(static part => part.MeshRenderer!.Enabled)
                .Select(static part => part.Transform.Position.Z);
    }

    [Theory]
    [InlineData("Burger", "Bun")]
    [InlineData("Kebabs", "Cutting")]
    [InlineData("Pizza", "Toppings")]
    [InlineData("Sandwich", "Fillings")]
    [InlineData("Soup", "Vegetables")]
    [InlineData("Sushi", "Protein")]
    [InlineData("Sushi", "VeggieA")]
    [InlineData("Sushi", "VeggieB")]
    public void The_knife_waits_beside_the_food_and_whole_in_the_picture(string recipe, string step)
    {
        game = new();
        CookingGame.Open(recipe, step);
        game.Host.Play("wait object ItemContainer0 within 20\nwait 2");
        var view = SceneObject.FindFirst<IBakingTrayListener>()!;
        foreach (var food in SceneObject.FindAll<ItemContainer>())
        {
            // Tells the view directly instead of touching the screen, so every container gets its
            // turn wherever it lies.
            view.OnItemTouchTap(food);
            game.Host.Seconds(0.8f);
            // Exactly one section may wait for the knife; none or several make Single throw.
            var cut = SceneObject.FindAll<SliceSection>().Single(static cut => cut.IsKnifeAwaited);
            var knife = DishPlace.SeenBounds(SceneObject.FindFirst<CuttingTool>()!.Owner)!.Value;
            // The left edge must lie to the right of -512 and the upper edge below 384.
            Assert.True(knife.Min.X > -512 && knife.Max.Y < 384, $"{food.ItemID} {knife}");
            // What will be cut off is the slice piece; a section without a piece, or whose piece
            // has no renderer, is measured by its overlay layer.
            var cutOff = (cut.m_SlicePiece?.Get<Renderer>() ?? cut.m_OverlayLayer!).Bounds;
            // Beside means wholly to the left or wholly above. A knife that ends at X 90 passes
            // for a piece that begins at 100; one that ends at 110 passes only if its lower edge
            // is above the piece.
            Assert.True(knife.Max.X < cutOff.Min.X || knife.Min.Y > cutOff.Max.Y, $"{food.ItemID} {knife} {cutOff}");
        }
    }

    [Fact]
    public void What_comes_onto_a_small_bread_is_small()
    {
        game = new();
        var bread = Make<Bowl>("Dessert/Sandwich");
        // Scaled before the tomato is added, so the slice has to take over the half size from the
        // bread: its scale in the world is 0.5.
        bread.Transform.LocalScale = new Vector3(0.5f, 0.5f, 1);
        bread.AddIngredient("Tomato", 1, false);
        Assert.Equal(0.5f, bread.BowlContentController!.GetLastAddedSpecialIngredient("Tomato")!.Transform.WorldScale.X, 0.01f);
    }

    [Fact]
    public void A_piece_is_seen_in_the_dish_when_it_has_landed_there()
    {
        game = new();
        var olive = Make<CorvelSprite>("SpecialIngredient/IngredientLayer/Pizza/Circle/Olive");
        olive.Transform.Position = new Vector3(100, -50);
        var pieces = Make<FallingPieces>("IngredientObject/Droppable/Olive");
        pieces.Transform.Position = new Vector3(0, 384);
        // Init, Become and StartDropping belong in this order: the pieces are told first which
        // pictures they turn into, then let go.
        pieces.Init(default, 400, null);
        pieces.Become([olive], 1);
        pieces.StartDropping();
        game.Host.Seconds(1.55f);
        var piece = pieces.GetInChildren<Particles>()!.Bounds;
        // After 1.55 seconds the pieces must be almost at the olive's place, within 5 across and
        // 90 in height. A lower edge at 30 would pass, being 80 away from -50.
        Assert.Equal((100, -50), (piece.Min.X, piece.Min.Y), (a, b) =>
            MathF.Abs(a.Item1 - b.Item1) < 5 && MathF.Abs(a.Item2 - b.Item2) < 90
        );
        Assert.False(olive.MeshRenderer!.Enabled);
        // At 1.7 seconds in all the falling piece has landed, and the olive's own picture takes
        // over.
        game.Host.Seconds(0.15f);
        Assert.True(olive.MeshRenderer.Enabled);
    }

    [Fact]
    public void Slices_lie_on_the_bread_only_when_they_have_fallen()
    {
        game = new();
        var bread = Make<Bowl>("Dessert/Sandwich");
        game.Host.Frame();
        bread.AddIngredient("Tomato", 1, false);
        // The bowl already has the pictures of the tomato; handing them to the falling pieces
        // below lets those decide when they are seen. After one second none may be drawn, after
        // three all of them.
        var rows = bread.BowlContentController!.PicturesOf("Tomato");
        var slices = Make<FallingPieces>("IngredientObject/Droppable/Sandwich/Tomato");
        slices.Transform.Position = new Vector3(0, 384);
        slices.Init(default, 400, null);
        slices.Become(rows, 1);
        slices.StartDropping();
        game.Host.Seconds(1);
        Assert.DoesNotContain(rows, static row => row.MeshRenderer!.Enabled);
        game.Host.Seconds(2);
        Assert.All(rows, static row => Assert.True(row.MeshRenderer!.Enabled));
    }

    [Fact]
    public void The_wall_of_a_pot_hides_what_has_fallen_behind_it()
    {
        game = new();
        var pot = Make<Bowl>("Bowl/SoupPot");
        game.Host.Frame();
        pot.AddIngredient("Carrot", 1, false);
        var slices = Make<FallingPieces>("IngredientObject/Droppable/Carrot");
        slices.Init(default, 400, null);
        slices.Become(pot.BowlContentController!.PicturesOf("Carrot"), 1);
        float depth = slices.GetInChildren<Particles>()!.Transform.Position.Z;
        // A smaller Z is nearer to the viewer, so the pieces lie behind the front wall and before
        // the back one. InRange takes the lower bound first, which is the front.
        Assert.InRange(depth, DepthOf("Front"), DepthOf("Back"));

        float DepthOf(string wall) => pot.GetAllInChildren<CorvelSprite>().Find(s => s.Name == wall)!.Transform.Position.Z;
    }

    /// <summary>Drawn over each other, the same outlines would lose their soft edge.</summary>
    [Fact]
    public void Of_a_food_that_is_not_cut_yet_only_one_picture_is_drawn()
    {
        game = new();
        var cheese = Make<SlicingSequence>("IngredientObject/Cuttable/Sandwich/Cheese");
        game.Host.Frame();
        // Pictures without a sprite compare as null and drop out, as do those of anything but the
        // cheese itself.
        var pictures = cheese.GetAllInChildren<CorvelSprite>().Where(static picture => picture.CurrentSprite?.StartsWith("Cheese") == true);
        Assert.Equal("CheeseWhole", Assert.Single(pictures, static picture => picture.MeshRenderer!.Enabled).CurrentSprite);
    }

    /// <summary>
    /// Copies a prefab from the game scene's folder and returns its first T. Needs a CookingGame to
    /// exist, because its constructor registers the folders that Assets searches.
    /// </summary>
    static T Make<T>(string template)
        where T : Component => EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/" + template)!).GetInChildren<T>(true)!;

    /// <summary>Whatever is missing, one vegetable is enough to go on.</summary>
    [Theory]
    [InlineData("", Pot)]
    [InlineData("""willDrop="false" willSlide="true" """, "")]
    [InlineData("", "")]
    public void A_child_is_never_stuck_at_the_board(string attributes, string inside)
    {
        // None of the cases lists a knife, and two have no pot. With a maximum of 1 a single touch
        // on the tray must be enough to reach the next step, without any stroke.
        Open(attributes + """ maxNumberOfIngredientToAdd="1" """, inside);
        game!.Host.Play("touch ItemContainer0\nwait view EMPTY within 20");
    }

    /// <summary>
    /// Opens the kebabs and makes both cuts of the kiwi. It returns right after the second stroke,
    /// so callers wait for Kiwi/Middle before they use the cutter. Files passed in take the place
    /// of the game's own.
    /// </summary>
    void CutKiwi(params (string, string)[] changed)
    {
        game = new(changed);
        CookingGame.Open("Kebabs", "Cutting");
        game.Host.Play(
            """
            wait view CUT_AND_CUTOUT within 15
            wait 2
            touch ItemContainer3
            wait 1
            drag RegularKnife/Handle to First/Way/End
            wait 3
            drag RegularKnife/Handle to Second/Way/End
            """
        );
    }

    [Fact]
    public void A_fruit_that_gets_no_shape_keeps_nobody()
    {
        // The template becomes a bare object without any components, so there is nothing to push a
        // cutter into; Next must appear all the same.
        CutKiwi(("Prefabs/GameScene/IngredientObject/Cutout/Kiwi.template.xml", "<object name='Kiwi'/>"));
        game!.Host.Play("wait object Next/Button within 15");
    }

    [Fact]
    public void A_hand_that_was_there_before_the_cutter_pushes_it()
    {
        CutKiwi();
        // The finger sets out as soon as the kiwi appears, without the three seconds that the next
        // test grants the cutter to arrive.
        game!.Host.Play("wait object Kiwi/Middle within 15\ndrag 282,344 to Kiwi/Middle in 1\nwait object Next/Button within 15");
    }

    [Fact]
    public void A_cutter_that_slips_out_of_the_hand_is_pushed_on_later()
    {
        CutKiwi();
        // The finger pulls away from the cutter to the left and lets go, so the slice must still
        // be whole afterwards.
        game!.Host.Play("wait object Kiwi/Middle within 15\nwait 3\ndrag CutoutTool to CutoutTool -80,0\nwait 2");
        // Gives null while there is no fruit or no sprite, so a missing picture fails the
        // comparison instead of throwing.
        string? look() => SceneObject.FindFirst<CuttableFruit>()?.m_Sprite?.CurrentSprite;
        Assert.Equal("KiwiSlice", look());
        // The first finger begins 80 to the left of the cutter and ends 80 to the left of the
        // kiwi's middle. The offset stays the same, so the cutter itself arrives at the middle.
        game.Host.Play("drag CutoutTool -80,0 to Kiwi/Middle -80,0\nand hold CutoutTool +80,0 for 0.2\nwait 0.2"); // with two fingers
        Assert.Equal("KiwiSliceCut", look());
        game.Host.Play("wait object Next/Button within 15\ntouch Next/Button\nwait view ADD_TO_ANCHORS within 15");
        Assert.Equal(["Kiwi"], RecipeManager.Instance.Recipe!.GetRecipeStep("Cutting")!.AddedItems.Keys);
    }
}
