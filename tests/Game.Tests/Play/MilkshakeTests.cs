/*
 * Plays the milkshake recipe with quick, doubled and overlapping gestures and checks that the jar
 * gets just the scoops and syrups that were chosen. One test runs a small recipe of its own, which
 * is handed to CookingGame as a file; the others open the Milkshake recipe at its scoops or its
 * syrup. Most gestures are scripts, but where two fingers interleave, the touches are reported one
 * by one with a frame between them. Results are read from the jar, the ingredient objects and the
 * syrup's renderer.
 */
using Corvel.QZB;
using Corvel.QZB.Steps.IngredientObjects;

namespace Corvel.Game.Tests.Play;

/// <summary>Scoops for the blender.</summary>
public sealed class MilkshakeTests : IDisposable
{
    /// <summary>
    /// One scoop is the least and two are the most, and used flavours leave the tray. The second
    /// step only serves to show that the first one is over.
    /// </summary>
    const string Recipe = """
        <recipe exitAction="HOME">
          <Components><Component name="MilkshakeJar" prefabName="MilkshakeJar" type="BOWL"/></Components>
          <steps>
            <MilkshakeAddDynamicIngredients removeUsedItemsFromScrollData="true" minNumberOfIngredientToAdd="1" maxNumberOfIngredientToAdd="2">
              <components><component name="MilkshakeJar" tag="Blender"/></components>
              <Tray><ScrollData name="IceCreams" spacing="0" spriteAtlas="Ingredients"><ScrollItem name="VanillaIceCream"/><ScrollItem name="StrawberryIceCream"/><ScrollItem name="MintIceCream"/></ScrollData></Tray>
            </MilkshakeAddDynamicIngredients>
            <Empty text="Done"><components><component name="MilkshakeJar"/></components></Empty>
          </steps>
        </recipe>
        """;

    /// <summary>
    /// Each test gets the small recipe beside the usual ones, but only the test that loads Small
    /// plays it.
    /// </summary>
    readonly CookingGame game = new(("XML/Recipes/Small.xml", Recipe));

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The rows fit a brightness of at most 0.9 and a saturation of at least 0.1. White becomes 0.9
    /// in red and 0.9 * (1 - 0.1) = 0.81 in the others; (1, 0.5, 0.5) is only darkened, to 0.9 and
    /// 0.45; (0.5, 0.25, 0) keeps within both limits and stays.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1, 0.9f, 0.81f, 0.81f)]
    [InlineData(0, 0, 0, 0, 0, 0)]
    [InlineData(0.5f, 0.25f, 0, 0.5f, 0.25f, 0)]
    [InlineData(1, 0.5f, 0.5f, 0.9f, 0.45f, 0.45f)]
    public void Cream_has_the_colour_of_the_drink_but_is_never_quite_white(
        float r,
        float g,
        float b,
        float creamR,
        float creamG,
        float creamB
    ) => Assert.True(new Color(creamR, creamG, creamB, 1) == Corvel.QZB.Desserts.Milkshake.Milkshake.CreamOf(new Color(r, g, b, 1)));

    /// <summary>
    /// Vanilla is chosen, swapped for strawberry and chosen again later. It must still be in the
    /// tray then, because only what went into the jar is used up.
    /// </summary>
    [Fact]
    public void A_waiting_scoop_may_be_swapped_and_its_flavour_can_still_be_had()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Small"));
        game.Host.Play(
            """
            wait view MILKSHAKE_ADD_DYNAMIC_INGREDIENTS within 15
            wait 1
            touch ItemContainer0
            wait object VanillaIceCream/Handle
            wait 1.5
            touch ItemContainer1
            wait not object VanillaIceCream/Handle within 5
            drag StrawberryIceCream/Handle to MilkshakeJar
            wait 4
            touch ItemContainer0
            wait object VanillaIceCream/Handle
            drag VanillaIceCream/Handle to MilkshakeJar
            wait view EMPTY within 15
            """
        );
        // Strawberry stands first, since the vanilla that was chosen before it had been put back.
        // With two scoops the limit is reached, and the step ends without the arrow.
        Assert.Equal(
            ["StrawberryIceCream", "VanillaIceCream"],
            ((Bowl)RecipeManager.Instance.BowlsInRecipe!["MilkshakeJar"]).CurrentIngredientsInBowl.Keys
        );
    }

    /// <summary>
    /// While vanilla goes in, strawberry is pulled out and then replaced by the third flavour. When
    /// vanilla is done, the replaced scoop must not become usable again.
    /// </summary>
    [Fact]
    public void A_scoop_that_another_one_has_replaced_cannot_be_taken_when_the_one_before_is_in()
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
            drag ItemContainer1 to ItemContainer1 -160,0 in 0.1
            wait 1
            touch ItemContainer2
            """
        );
        // Fetched once, so that the indices go on naming the same scoops: 0 is the one that goes
        // in, 1 the one that was replaced.
        var scoops = SceneObject.FindAll<IngredientObject>();
        Assert.True(game.Host.Until(() => !scoops[0].IsUnderWay, 1));
        // The replaced scoop still exists at this moment, so it is its inactive state that keeps
        // it from being taken.
        Assert.Equal((false, false), (scoops[1].IsDestroyed, scoops[1].IsActive));
    }

    /// <summary>
    /// The second scoop is pulled at one of two moments: when the arrow has already appeared, or
    /// while the first scoop is still being added.
    /// </summary>
    [Theory, InlineData("object Next/Button"), InlineData("value VanillaIceCream IngredientObject.CurrentState = ADD_INGREDIENTS")]
    public void Nobody_goes_on_without_the_scoop_that_waits_over_the_jar(string second)
    {
        CookingGame.Open("Milkshake", "Scoops");
        // The third scoop arrives while strawberry is still going in and has to wait over the jar.
        // The arrow must be gone by then, or the child could leave without that scoop.
        game.Host.Play(
            $"""
            wait view MILKSHAKE_ADD_DYNAMIC_INGREDIENTS within 20
            wait 2
            drag ItemContainer0 to ItemContainer0 -150,0 to MilkshakeJar in 0.3
            wait {second} within 9
            drag ItemContainer1 to ItemContainer1 -150,0 to MilkshakeJar in 0.3
            wait value StrawberryIceCream IngredientObject.CurrentState = ADD_INGREDIENTS
            drag ItemContainer2 to ItemContainer2 -150,0 to MilkshakeJar in 0.2
            wait 1
            expect value StrawberryIceCream IngredientObject.CurrentState = ADD_INGREDIENTS
            expect not object Next/Button
            wait view ADD_INGREDIENTS within 15
            """
        );
        // All three flavours must be in, also the one that had to wait.
        Assert.Equal(3, ((Bowl)RecipeManager.Instance.BowlsInRecipe!["MilkshakeJar"]).CurrentIngredientsInBowl.Count);
    }

    [Fact]
    public void However_quickly_a_hand_pulls_its_scoops_it_gets_those_that_it_has_seen()
    {
        CookingGame.Open("Milkshake", "Scoops");
        game.Host.Play("wait view MILKSHAKE_ADD_DYNAMIC_INGREDIENTS within 20\nwait 2");
        // Three pulls of 0.2 seconds follow each other without a pause, so the later ones begin
        // while earlier scoops are still on their way. Place 1 is left out, and its flavour must
        // not turn up in the jar.
        foreach (int place in new[] { 0, 2, 3 })
            game.Host.Play($"drag ItemContainer{place} to ItemContainer{place} -150,0 to MilkshakeJar in 0.2");
        game.Host.Play("wait view ADD_INGREDIENTS within 15");
        Assert.Equal(
            ["VanillaIceCream", "ChocolateIceCream", "MangoIceCream"],
            ((Bowl)RecipeManager.Instance.BowlsInRecipe!["MilkshakeJar"]).CurrentIngredientsInBowl.Keys
        );
    }

    /// <summary>
    /// Finger 0 pulls the scoop to the jar, and finger 1 comes down on the same place before finger
    /// 0 lets go. Three seconds later finger 1 moves to the jar as well, and no scoop may follow
    /// it.
    /// </summary>
    [Fact]
    public void A_hand_that_rests_on_the_place_of_an_ice_cream_pulls_nothing_out_of_it_when_that_is_in_the_jar()
    {
        CookingGame.Open("Milkshake", "Scoops");
        game.Host.Play("wait view MILKSHAKE_ADD_DYNAMIC_INGREDIENTS within 20\nwait 2");
        // Both places are read before anything moves, so the second finger goes to where the scoop
        // was at the start.
        var place = TouchScript.PlaceOf(SceneObject.Find("ItemContainer0")!)!.Value;
        var jar = TouchScript.PlaceOf(RecipeManager.Instance.BowlsInRecipe!["MilkshakeJar"].Owner)!.Value;
        Inputs.ReportDown(0, place);
        // Each report gets a frame of its own, so that down, move and up are handled one after the
        // other.
        game.Host.Frame();
        Inputs.ReportMove(0, jar);
        game.Host.Frame();
        Inputs.ReportDown(1, place);
        game.Host.Frame();
        Inputs.ReportUp(0, jar);
        // Long enough for the first scoop to be finished, so any scoop that is under way at the
        // end would be the second finger's doing.
        game.Host.Seconds(3);
        Inputs.ReportMove(1, jar);
        game.Host.Frame();
        Inputs.ReportUp(1, jar);
        game.Host.Frames(2);
        Assert.DoesNotContain(SceneObject.FindAll<IngredientObject>(), static scoop => scoop.IsUnderWay);
    }

    /// <summary>
    /// The new syrup can come in two ways, by a touch on its bottle or, without one, by going on
    /// with the arrow.
    /// </summary>
    [Theory, InlineData("StrawberrySyrup/Handle"), InlineData("Next/Button")]
    public void Syrup_is_wiped_away_when_another_one_is_chosen_which_comes_at_the_latest_with_the_arrow(string touched)
    {
        CookingGame.Open("Milkshake", "Syrup");
        game.Host.Play("wait view ADD_SYRUP within 15\nwait 1.5");
        var shake = (Corvel.QZB.Desserts.Milkshake.Milkshake)RecipeManager.Instance.DessertsInRecipe!["Milkshake"];
        // Asks the renderer of the syrup on the drink, not the bottle, which may be there without
        // having poured.
        bool IsSeen() => shake.SyrupHandler!.Get<Renderer>()!.Enabled;
        // Chooses a syrup from the tray, waits for its bottle to arrive and settle, and presses
        // it.
        void Pour(int place, string bottle) =>
            game.Host.Play($"touch ItemContainer{place}\nwait object {bottle}/Handle\nwait 1.5\ntouch {bottle}/Handle\nwait 0.5");

        Pour(1, "CaramelSyrup");
        Assert.True(IsSeen());
        game.Host.Play("touch ItemContainer2\nwait 2");
        // Choosing alone must clear the old syrup, before the new bottle has been pressed.
        Assert.False(IsSeen());
        game.Host.Play($"touch {touched}\nwait 0.5");
        Assert.True(IsSeen());
        // The picture alone would not tell which syrup has run, so the recipe's own list is asked
        // too.
        Assert.Contains("StrawberrySyrup", RecipeManager.Instance.CurrentRecipeIngredients.Keys);
    }

    [Theory, InlineData("touch ItemContainer2"), InlineData("drag ItemContainer2 to ItemContainer2 -200,0")]
    public void A_syrup_that_is_chosen_while_another_one_runs_takes_its_place(string choice)
    {
        CookingGame.Open("Milkshake", "Syrup");
        game.Host.Play("wait view ADD_SYRUP within 15\nwait 1.5\ntouch ItemContainer1\nwait 1.5\ntouch CaramelSyrup/Handle\nwait 0.3");
        // Taken while the caramel bottle is the only one, so the variable keeps watching that jet
        // after the other bottle has come.
        var jet = SceneObject.FindAll<SyrupBottleIngredientObject>()[0].GetInChildren<Particles>()!;
        Assert.True(jet.IsPlaying);
        game.Host.Play($"{choice}\nwait 0.3");
        // The running jet must stop within 0.3 seconds of the choice, well before the bottles have
        // changed places.
        Assert.False(jet.IsPlaying);
        game.Host.Play("wait 1.5\nexpect not object CaramelSyrup/Handle\nexpect object StrawberrySyrup/Handle");
        // The tray has to mark the new syrup too, whether it was touched or pulled out.
        Assert.Equal(
            "StrawberrySyrup",
            SceneObject.FindAll<BakingTrayController>()[0].TrayDataController!.CurrentScrollData!.HighlightedItemId
        );
    }

    [Fact]
    public void Who_presses_one_syrup_out_does_not_take_the_next_one_from_the_other_hand()
    {
        CookingGame.Open("Milkshake", "Syrup");
        // The pull lasts 1 second and the press beside it 0.5, so chocolate is let go while
        // caramel is still being pulled. That release must not take the caramel bottle out of the
        // other hand.
        game.Host.Play(
            """
            wait view ADD_SYRUP within 15
            wait 1.5
            touch ItemContainer0
            wait 1.5
            drag ItemContainer1 to ItemContainer1 -200,0 in 1
            and hold ChocolateSyrup/Handle for 0.5
            wait 1
            expect object CaramelSyrup/Handle
            """
        );
    }
}
