/*
 * Checks the soup recipe, partly in a small recipe of its own and partly in the game's Soup:
 * boiling, the moves of pot and jar, toppings, and pouring into a thermos. Open enters the small
 * recipe at a step index, so the order of the steps in its XML is part of the tests; GoBack leads
 * to the step before. Where a movement matters, the condition given to Until also records
 * positions while the game runs. The last test asks a step object directly how many ingredients it
 * wants.
 */
using System.Xml.Linq;
using Corvel.Flow;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>A pot on the stove, and toppings that the child chooses.</summary>
public sealed class SoupTests : IDisposable
{
    /// <summary>
    /// The steps count from 0: Boiling, toppings, Empty, thermos, Empty. In the topping tray
    /// ItemContainer0 is Croutons, 1 is Parsley and 2 is CheeseStars. With
    /// removeUsedItemsFromScrollData the later ones move up once an item is used.
    /// </summary>
    const string Recipe = """
        <recipe exitAction="HOME">
          <Components>
            <Component name="SoupPot" prefabName="SoupPot" type="BOWL"/>
            <Component name="SideSoupCup" prefabName="SideSoupCup" type="BOWL"/>
            <Component name="SoupBlenderJar" prefabName="SoupBlenderJar" type="BOWL"/>
          </Components>
          <steps>
            <Boiling animationPrefabName="SoupBoiling">
              <components><component name="SoupPot"/></components>
              <Appliances applianceType="Boiler"><Appliance name="Boiler"/></Appliances>
            </Boiling>
            <CustomAddDynamicIngredients stepNickName="Toppings" saveItemForLater="true" removeUsedItemsFromScrollData="true" minNumberOfIngredientToAdd="1" maxNumberOfIngredientToAdd="2">
              <components><component name="SideSoupCup" tag="Transfer"/></components>
              <Tray><ScrollData name="SoupToppings" spacing="0" spriteAtlas="Ingredients"><ScrollItem name="Croutons"/><ScrollItem name="Parsley"/><ScrollItem name="CheeseStars"/></ScrollData></Tray>
            </CustomAddDynamicIngredients>
            <Empty text="Done"><components><component name="SoupPot"/><component name="SideSoupCup"/></components></Empty>
            <ThermosSelectionBowlTransfer>
              <components><component name="SoupBlenderJar" tag="BowlFrom"/><component name="SideSoupCup" tag="BowlTo"/></components>
              <Tray><ScrollData name="Thermoses" spacing="0" spriteAtlas="Thermoses"><ScrollItem name="Thermos1"/><ScrollItem name="Thermos2"/></ScrollData></Tray>
            </ThermosSelectionBowlTransfer>
            <Empty text="Done"/>
          </steps>
        </recipe>
        """;

    readonly CookingGame game = new(("XML/Recipes/Small.xml", Recipe));

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Starts right at the given step without playing those before it, then gives the view a second
    /// to settle.
    /// </summary>
    void Open(int step, string view)
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Small", step));
        game.Host.Play($"wait view {view} within 15\nwait 1");
    }

    /// <summary>
    /// Returns a second after Back is touched and does not wait for a view, so the caller has to
    /// wait for the one it expects.
    /// </summary>
    void GoBack()
    {
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        game.Host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 1");
    }

    [Fact]
    public void What_boils_over_is_tried_again_and_what_is_done_in_time_leads_on()
    {
        var hand = new Vector2(912, 156); // there before the stove, and it holds on whatever comes
        Inputs.ReportDown(1, hand);
        Open(0, "BOILING");
        // The finger that was down before the stove came keeps holding past the right moment,
        // which brings the boiler to WaitingForReset.
        game.Host.Play("wait value Boiler Boiler.CurrentState = WaitingForReset within 6\nwait 1.5");
        // The same finger moves a little while still down and then lifts. Two frames lie between,
        // so the game takes in the move before the lift, and neither may start the boiler again.
        Inputs.ReportMove(1, hand + new Vector2(3, 0));
        game.Host.Frames(2);
        Inputs.ReportUp(1, hand);
        var pot = RecipeManager.Instance.BowlsInRecipe!["SoupPot"];
        var home = RecipeManager.Instance.Owner;
        // The second try must begin at 0. Holding for 2.8 seconds is long enough to finish and
        // short enough not to boil over.
        game.Host.Play(
            """
            expect value Boiler Boiler.CompletionRatio = 0
            hold Boiler/Button for 2.8
            wait view CUSTOM_ADD_DYNAMIC_INGREDIENTS within 15
            """
        );
        // The stove must not take the pot along when it goes: the pot is still alive, put away,
        // and back under the recipe manager's object.
        Assert.False(pot.IsDestroyed);
        Assert.False(pot.Owner.Active);
        Assert.Same(home, pot.Owner.Parent);
    }

    [Fact]
    public void The_pot_is_in_sight_all_the_way_onto_the_stove()
    {
        CookingGame.Open("Soup", "Broth");
        game.Host.Play(
            """
            wait view ADD_INGREDIENTS within 15
            wait 1
            drag Broth/Handle to SoupPot
            wait 1
            touch TiltButtonContainer/Button
            wait value Broth TiltableIngredientObject.CurrentState = NONE within 12
            drag Salt/Handle to SoupPot
            wait 1.6
            repeat 3
            touch Salt/Handle
            wait 0.5
            end
            """
        );
        var pot = RecipeManager.Instance.BowlsInRecipe!["SoupPot"];
        // Holds the first place, the place at the last check, the longest way between two checks,
        // and the way at the moment of the change of parent.
        var (start, last, longest, jump) = (pot.Transform.Position, pot.Transform.Position, 0f, 0f);
        bool isSeen = true;
        // The largest value means that the pot is not on the stove yet.
        double end = double.MaxValue;
        // The condition is also the measuring: each call compares the pot's place with that of the
        // call before. With &= a single moment out of sight is enough to leave isSeen false.
        game.Host.Until(() =>
        {
            float way = Vector2.Distance(pot.Transform.Position, last);
            longest = MathF.Max(longest, way);
            last = pot.Transform.Position;
            isSeen &= pot.Owner.ActiveInScene;
            // The first check that finds a Boiler above the pot keeps the way of that moment and
            // sets the end one second later, so the settling on the stove is measured as well.
            if (end == double.MaxValue && pot.GetInParents<Boiler>() != null)
                (end, jump) = (Time.Now + 1, way);
            return Time.Now > end;
        });
        Assert.True(isSeen);
        // The change of parent may shift the pot by 1 at most, a step between two checks may be 40
        // at most, and the pot must end 100 to 300 higher than it began.
        Assert.InRange(jump, 0, 1);
        Assert.InRange(longest, 0, 40);
        Assert.InRange(last.Y - start.Y, 100, 300);
    }

    [Fact]
    public void The_jar_comes_down_beside_its_blender_and_not_through_it()
    {
        CookingGame.Open("Soup", "Blend");
        game.Host.Play(
            """
            wait view APPLIANCE_MENU within 15
            wait 0.5
            touch ApplianceButtonEnhanced
            wait value AutomaticBlenderSoup CustomAutomaticBlender.ItemState = DISPLAYED within 5
            wait 2.5
            hold AutomaticBlenderSoup/Button for 5
            """
        );
        var jar = RecipeManager.Instance.BowlsInRecipe!["SoupBlenderJar"].Transform;
        var tool = SceneObject.FindAll<BlenderBase>()[0];
        var (blender, lid) = (tool.Transform, tool.m_BlenderCap!.Transform);
        // Taken after the blending, so the wait below ends once the jar has sunk more than 100
        // from there.
        float height = jar.Position.Y;
        game.Host.Until(() => jar.Position.Y < height - 100);
        // At that moment the jar must already be 250 to 500 to the right of the blender; a smaller
        // distance would mean that it sinks through it.
        Assert.InRange(jar.Position.X - blender.Position.X, 250, 500);
        game.Host.Seconds(0.5f);
        Assert.InRange(lid.Position.Y - blender.Position.Y, 50, 150);
    }

    [Theory, InlineData("Croutons"), InlineData("CheeseStars")]
    public void A_topping_lies_where_it_has_fallen(string topping)
    {
        Open(1, "CUSTOM_ADD_DYNAMIC_INGREDIENTS");
        var contents = ((Bowl)RecipeManager.Instance.BowlsInRecipe!["SideSoupCup"]).BowlContentController!;
        game.Host.Play($"touch ItemContainer{(topping == "Croutons" ? 0 : 2)}\ndrag {topping}/Handle to SideSoupCup");
        // Fetched as soon as the drag ends, while the topping is still on its way down.
        var falling = SceneObject.FindAll<ScatteringAnimation>()[0].m_Asset!;
        Box landed = default;
        // As long as the falling picture is active its bounds are noted, and a moment without
        // bounds keeps the last ones. When the bowl lists the topping, landed therefore holds
        // where it was last seen in the air.
        game.Host.Until(() =>
        {
            if (falling.ActiveInScene)
                landed = DishPlace.SeenBounds(falling) ?? landed;
            return contents.SpecialIngredients.ContainsKey(topping);
        });
        var lying = contents.PicturesOf(topping)[0].MeshRenderer!.Bounds;
        // The picture in the bowl takes over from the falling one, and a distance above 12 between
        // their centres would be a visible jump.
        Assert.InRange(Vector2.Distance(landed.Center, lying.Center), 0, 12);
    }

    [Fact]
    public void Next_comes_with_the_least_number_of_toppings_and_the_step_ends_with_the_most()
    {
        Open(1, "CUSTOM_ADD_DYNAMIC_INGREDIENTS");
        var cup = (Bowl)RecipeManager.Instance.BowlsInRecipe!["SideSoupCup"];
        // With no topping there is no Next; the first one reaches the minimum of 1 and brings it.
        game.Host.Play(
            """
            expect not object Next/Button
            touch ItemContainer1
            drag Parsley/Handle to SideSoupCup
            wait object Next/Button within 8
            """
        );
        Assert.Equal(["Parsley"], cup.CurrentIngredientsInBowl.Keys);
        Assert.Single(cup.BowlContentController!.SpecialIngredients["Parsley"]);
        // ItemContainer1 is CheeseStars now, as Parsley has left the tray. The second topping
        // reaches the maximum of 2, and the step ends without a touch on Next.
        game.Host.Play(
            """
            wait 1
            touch ItemContainer1
            drag CheeseStars/Handle to SideSoupCup
            wait view EMPTY within 15
            """
        );
        Assert.Equal(["Parsley", "CheeseStars"], cup.CurrentIngredientsInBowl.Keys);
        GoBack();
        game.Host.Play("wait view CUSTOM_ADD_DYNAMIC_INGREDIENTS within 15\nwait 1\nexpect not object Next/Button");
        // Going back must clear three records: the amounts in the cup, the pictures in it and the
        // recipe's own list of ingredients.
        Assert.Empty(cup.CurrentIngredientsInBowl);
        Assert.Empty(cup.BowlContentController.SpecialIngredients);
        Assert.Empty(RecipeManager.Instance.CurrentRecipeIngredients);
    }

    [Fact]
    public void Who_wants_to_pour_before_there_is_a_thermos_is_shown_where_they_are()
    {
        Open(4, "EMPTY"); // so nothing has needed the jar yet
        GoBack();
        game.Host.Play("wait view THERMOS_SELECTION_BOWL_TRANSFER within 15\nwait 1");
        var jar = RecipeManager.Instance.BowlsInRecipe!["SoupBlenderJar"].Transform;
        float place = jar.Position.X;
        // No thermos is chosen yet, so the pulled jar brings up the pointing hand and returns to
        // its place. The 1 in the check below means one decimal, not a tolerance.
        game.Host.Play("drag SoupBlenderJar to SoupBlenderJar -400,0\nwait 1.2\nexpect object CarryingHand/Hand\nwait 1");
        Assert.Equal(place, jar.Position.X, 1);
        // The cup to pour into appears only with the choice of a thermos, which also sends the
        // hand away. After that the same jar may pour.
        game.Host.Play(
            "expect not object SideSoupCup\ntouch ItemContainer1\nexpect object SideSoupCup\nexpect not object CarryingHand/Hand\nwait 1"
        );
        game.Host.Play("drag SoupBlenderJar to SideSoupCup\nwait 1");
        Assert.Equal(BowlTransferController.eBowlTransferState.POURING, jar.Get<BowlTransferController>()!.State);
    }

    /// <summary>
    /// Each pair in the expected text is noted before the next kind is added, so they stand for 0,
    /// 1 and 2 kinds: N for enough, F for full. With a minimum of 1 and a maximum of 2 this gives
    /// "--", then "N-", then "NF".
    /// </summary>
    [Theory]
    [InlineData("numberToAdd='2'", "-- -- -F")] // ends by itself, without Next
    [InlineData("numberToAdd='nonsense'", "N- N- N-")] // as many as the child likes
    [InlineData("", "N- N- N-")]
    [InlineData("minNumberOfIngredientToAdd='1' maxNumberOfIngredientToAdd='2'", "-- N- NF")]
    [InlineData("maxNumberOfIngredientToAdd='1'", "-- NF NF")]
    public void A_step_knows_when_there_is_enough(string attributes, string expected)
    {
        // The unreadable number is reported in the log, and the host has to know of that message
        // before the step is built.
        if (attributes.Contains("nonsense"))
            game.Host.Expect("No value could be determined");
        var step = new AddDynamicIngredientsRecipeStep(XElement.Parse($"<AddDynamicIngredients {attributes}/>"));
        List<string> seen = [];
        foreach (string type in (string[])["Croutons", "Parsley", "CheeseStars"])
        {
            seen.Add($"{(step.IsEnough ? "N" : "-")}{(step.IsFull ? "F" : "-")}");
            step.AddIngredientsForStep(type, 1, BakingEnums.eIngredientUnit.UNIT);
            step.AddIngredientsForStep(type, 1, BakingEnums.eIngredientUnit.UNIT); // the same again is no further kind
        }
        Assert.Equal(expected, string.Join(" ", seen));
    }
}
