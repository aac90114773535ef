/*
 * Plays the cupcake recipe from the flour to the finished dish with touch scripts, and checks
 * bowls, pictures and views on the way. The constructor loads the recipe, so a test begins at its
 * first step. The scripts Batter, Mixing and Decorating are shared and build on each other: Batter
 * ends in the MIXING view, Mixing needs that view and ends at the food colouring, and Decorating
 * expects ADD_TO_ANCHORS to be open. State is read from the bowls of the static RecipeManager
 * between two scripts.
 */
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

/// <summary>A child bakes cupcakes.</summary>
public sealed class CupcakeTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, and this initializer runs before the
    /// constructor's body, so the flow already stands at START when the recipe is loaded.
    /// </summary>
    readonly CookingGame game = new();
    TestHost host => game.Host;

    public CupcakeTests() => Assert.True(RecipeManager.Instance.LoadRecipe("Cupcake"));

    public void Dispose() => game.Dispose();

    static Bowl Bowl(string name) => (Bowl)RecipeManager.Instance.BowlsInRecipe![name];

    /// <summary>
    /// Lists ingredient and amount in the bowl's own order, rounded to whole numbers. Remains of
    /// 0.5 or less are left out, so 0.4 of something vanishes while 0.6 is shown as 1.
    /// </summary>
    static string Contents(Bowl bowl) =>
        string.Join(" ", bowl.CurrentIngredientsInBowl.Where(i => i.Value > 0.5f).Select(i => $"{i.Key} {i.Value:0}"));

    /// <summary>
    /// Flour and sugar are awaited twice, once for the pouring to begin and once for it to end,
    /// before the next thing is dragged. An egg is dragged over the bowl and then touched; "#2"
    /// picks the second of two objects with the same path. The button pours the milk, after which
    /// the view changes by itself.
    /// </summary>
    const string Batter = """
        wait view ADD_INGREDIENTS
        drag Flour/Handle to CupcakeBowl
        wait value Flour IngredientObject.CurrentState = ADD_INGREDIENTS
        wait value Flour IngredientObject.CurrentState = NONE within 8
        drag Sugar/Handle to CupcakeBowl
        wait value Sugar IngredientObject.CurrentState = ADD_INGREDIENTS
        wait value Sugar IngredientObject.CurrentState = NONE within 8
        drag Egg/Handle to CupcakeBowl
        wait 1.5
        touch Egg/Handle
        wait 2
        drag Egg/Handle #2 to CupcakeBowl
        wait 1.5
        touch Egg/Handle #2
        wait 2
        drag Milk/Handle to CupcakeBowl
        touch TiltButtonContainer/Button
        wait view MIXING within 15
        """;

    /// <summary>
    /// Needs the MIXING view that Batter ends in. Nine turns in 7.5 seconds are 1.2 turns a second,
    /// and they lead on to the colouring without a button.
    /// </summary>
    const string Mixing = """
        wait value WoodenSpoon MixingTool.IsInsideBowl = true
        circle CupcakeBowl radius 80 turns 9 in 7.5 # the spoon is still on its way
        wait view CUSTOM_FOOD_COLORING within 15
        """;

    [Fact]
    public void Everything_that_belongs_into_the_batter_ends_in_the_bowl()
    {
        host.Play(Batter);
        Assert.Equal("Flour 375 Sugar 125 Egg 100 Milk 125", Contents(Bowl("CupcakeBowl")));
        host.Play(Mixing);
        // Yellow is light that lacks blue, so red has to stay above 0.95 while blue falls below
        // 0.9.
        var tint = Bowl("CupcakeBowl").GetAverageTint();
        Assert.True(tint.B < 0.9f && tint.R > 0.95f, "eggs that are stirred in make the batter yellow: " + tint);
    }

    /// <summary>It may come down long before the other one, or at nearly the same time.</summary>
    [Theory, InlineData(2), InlineData(0)]
    public void Who_holds_the_bowl_with_one_hand_stirs_with_the_other(float before)
    {
        host.Play(Batter);
        host.Play("wait value WoodenSpoon MixingTool.IsInsideBowl = true\nwait 2");
        // Finger 4 goes down 140 to the left of the bowl's place and is not lifted again in this
        // test. The stirring finger circles with a radius of 80, so the two do not meet.
        Inputs.ReportDown(4, TouchScript.PlaceOf(Bowl("CupcakeBowl").Owner)!.Value + new Vector2(-140, 0));
        host.Seconds(before);
        host.Play(Mixing);
    }

    [Fact]
    public void Eggs_lie_within_the_rim_and_shrink_away_there()
    {
        host.Play(Batter);
        var contents = Bowl("CupcakeBowl").BowlContentController!;
        var mixture = (ScalableMixture)contents.CurrentBowlContent!;
        var surface = mixture.m_LiquidVolume!.m_Volume!.Get<Renderer>()!.Bounds;
        // Collected once and kept, so that the same pictures are measured before and after the
        // stirring.
        CorvelSprite[] whites = [.. contents.SpecialIngredients["Egg"].Select(e => e.GetInChildren<CorvelSprite>()!)];
        // Two opposite corners are enough, because a box that contains both contains everything
        // between them. Their depth is replaced by that of the surface, since Contains looks at Z
        // as well and only the place in the picture matters here.
        void ExpectWithinRim() =>
            Assert.All(whites.Select(w => w.MeshRenderer!.Bounds).SelectMany(b => new[] { b.Min, b.Max }), p =>
                Assert.True(surface.Contains(p.WithZ(surface.Center.Z)), $"{p} in {surface}")
            );
        ExpectWithinRim();
        Assert.Equal(0, mixture.m_EggLayer!.Get<Renderer>()!.SharedMaterial!.Color.A); // nobody stirs yet
        // The size before stirring is the measure for later: after one and a half turns the whites
        // must have 50 to 90 percent of it, so they have shrunk but are not gone.
        float whole = whites[0].Transform.WorldScale.X;
        host.Play("wait value WoodenSpoon MixingTool.IsInsideBowl = true\nwait 2\ncircle CupcakeBowl radius 80 turns 1.5 in 1.5");
        Assert.InRange(whites[0].Transform.WorldScale.X / whole, 0.5f, 0.9f);
        ExpectWithinRim();
    }

    [Theory, InlineData(3, 1), InlineData(5, 0)]
    public void Any_choice_of_a_colour_begins_anew(int choice, int stillFalling)
    {
        host.Play(Batter);
        host.Play(Mixing);
        // The first drop has 0.7 seconds to fall, the second only 0.1 before the colour is chosen
        // again, so the choice happens while the second is in the air.
        host.Play(
            $"""
            wait 1
            touch ItemContainer3
            wait object FoodColoring
            wait 1
            touch FoodColoring/Handle
            wait 0.7
            touch FoodColoring/Handle
            wait 0.1
            touch ItemContainer{choice}
            wait 2
            """
        );
        // Choosing container 3 again clears the count, and the drop in the air still adds 1. With
        // container 5 that drop is of the old colour and counts for nothing, so the sum is 0.
        // SingleOrDefault covers a bowl without any entry and throws if two colours are left side
        // by side.
        Assert.Equal(stillFalling, Bowl("CupcakeBowl").FoodColoringIngredients.Values.SingleOrDefault());
        host.Play("touch FoodColoring/Handle\nwait 1");
        // One more drop gives 1 + 1 = 2 for the same colour and 0 + 1 = 1 for another one.
        Assert.Equal(stillFalling + 1, Bowl("CupcakeBowl").FoodColoringIngredients.Values.Single());
    }

    [Fact]
    public void Coloured_batter_fills_the_cups_and_burns_when_it_is_too_long_in_the_oven()
    {
        host.Play(Batter);
        host.Play(Mixing);
        // The three drops given here are the 3 that is expected in the tray further down. The
        // second cup is chosen 0.2 seconds after the first, and the tray must end up with the
        // later choice, StarsCup. All six papers have to lie in their holes before the view
        // changes.
        host.Play(
            """
            wait 1
            touch ItemContainer3
            wait object FoodColoring
            repeat 3
            touch FoodColoring/Handle
            wait 0.7
            end
            touch Next/Button
            wait view ADD_ONE_TO_MANY_ANCHORS
            wait 1
            touch ItemContainer1
            wait 0.2
            touch ItemContainer2 # the others are still on their way
            wait 3
            drag StarsCup/Paper1 to Hole1
            drag StarsCup/Paper2 to Hole2
            drag StarsCup/Paper3 to Hole3
            drag StarsCup/Paper4 to Hole4
            drag StarsCup/Paper5 to Hole5
            drag StarsCup/Paper6 to Hole6
            wait view BOWL_TRANSFER within 15
            """
        );
        // Both are fetched before the pouring, so that the same two objects can be compared after
        // it.
        var (pot, tray) = (Bowl("TransferCupcakePot"), (MuffinPlate)Bowl("MuffinPlate"));
        Assert.Equal("StarsCup", tray.MuffinCupPrefix);
        host.Play(
            """
            drag TransferCupcakePot to MuffinPlate
            touch TiltButtonContainer/Button
            wait view BAKE within 15
            """
        );
        // The tray must hold the very amounts that Batter put into the mixing bowl, and the next
        // line shows that the colour has moved along with them.
        Assert.Equal(("", "Flour 375 Sugar 125 Egg 100 Milk 125"), (Contents(pot), Contents(tray)));
        Assert.Equal(3, tray.FoodColoringIngredients["FoodColoringGreen"]);
        // Holding for 4.2 seconds burns the cakes: the oven goes to Fail and smokes, then returns
        // to Normal and can be used again. Holding for 2.8 seconds bakes them and leads on.
        host.Play(
            """
            hold CupcakeOven/Button for 4.2
            wait value CupcakeOven CupcakeOven.CurrentState = Fail
            expect value Smoke OvenSmoke.CurrentAlpha > 0.9
            wait value CupcakeOven CupcakeOven.CurrentState = Normal within 5
            wait 1
            hold CupcakeOven/Button for 2.8
            wait view ADD_TO_ANCHORS within 15
            wait 1
            """
        );
        host.Play(Decorating);
    }

    /// <summary>
    /// Starts in ADD_TO_ANCHORS, so whoever plays it waits for that view first. The icing goes on
    /// in seven strokes to and fro, 260 wide and 30 apart from -60 to 120, and the whole is done
    /// twice to bring the coverage above 0.8. The Next button must be absent before the first
    /// stroke.
    /// </summary>
    const string Decorating = """
        touch ItemContainer2
        touch Next/Button
        wait view CUSTOM_ICING within 15
        wait 2
        expect not object Next/Button
        repeat 2
        drag Icing -130,-60 to Icing +130,-60
        drag Icing +130,-30 to Icing -130,-30
        drag Icing -130,0 to Icing +130,0
        drag Icing +130,30 to Icing -130,30
        drag Icing -130,60 to Icing +130,60
        drag Icing +130,90 to Icing -130,90
        drag Icing -130,120 to Icing +130,120
        end
        expect value Coverage CanvasEvaluation.Percentage > 0.8
        touch Next/Button
        wait view SPRINKLES within 15
        wait 1
        drag Icing -60,20 to Icing +60,20
        touch Next/Button
        wait view REVEAL_PAYOFF within 15
        """;

    [Fact]
    public void The_dish_is_iced_before_it_may_go_on()
    {
        // The constructor has already loaded the recipe from its beginning. It is unloaded, and
        // the flow has to come to rest, before the same recipe is opened at a later step.
        RecipeManager.Instance.UnloadRecipe();
        Assert.True(host.Until(() => !FlowManager.Instance.IsBusy, 60)); // a busy machine reads scenes more slowly than frames run
        CookingGame.Open("Cupcake", "PlateSelection");
        host.Play("wait view ADD_TO_ANCHORS within 15\nwait 1");
        host.Play(Decorating);
    }
}
