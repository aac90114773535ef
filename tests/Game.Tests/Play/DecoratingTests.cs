/*
 * Puts toppings from a tray onto a milkshake and follows them until the step after the decorating.
 * A recipe of its own, with one decorating and one empty step, keeps the way short. The scripts
 * act on the tray and on the dish, and OnDish and Dish read from the static RecipeManager which
 * items have become children of the milkshake. The fixture only starts the game, so the tests load
 * the recipe themselves.
 */
using Corvel.Flow;
using Corvel.QZB;
using Corvel.UI.Scrollers.Draggable;

namespace Corvel.Game.Tests.Play;

/// <summary>Toppings on a milkshake.</summary>
public sealed class DecoratingTests : IDisposable
{
    /// <summary>
    /// Toppings holds on the part of the dish named by boundingObject, and minRequired asks for two
    /// of them before Next appears. The tray's cherry, star and heart are ItemContainer0 to 2.
    /// </summary>
    const string Recipe = """
        <recipe exitAction="HOME">
          <Components><Component name="MilkshakeJar" prefabName="MilkshakeJar" type="BOWL"/><Component name="Milkshake" prefabName="Milkshake" type="DESSERT"/></Components>
          <steps>
            <Decorating sceneSetupIndex="1" decorativeType="Eatable" boundingObject="Toppings" minRequired="2">
              <components><component name="Milkshake" tag="DecoratingObject"/></components>
              <Tray><ScrollData name="MilkshakeToppings" spacing="0" spriteAtlas="Decorations" itemPrefab="StickerScrollDataItem"><ScrollItem name="DecoCherry"/><ScrollItem name="DecoStar"/><ScrollItem name="DecoHeart"/></ScrollData></Tray>
            </Decorating>
            <Empty text="Done"><components><component name="Milkshake"/></components></Empty>
          </steps>
        </recipe>
        """;

    readonly CookingGame game = new(("XML/Recipes/Small.xml", Recipe));

    public void Dispose() => game.Dispose();

    static RecipeItem Dish => RecipeManager.Instance.GetRecipeItem("Milkshake")!;
    /// <summary>
    /// Sorted by ID, so the comparison does not depend on the order in which the toppings were put
    /// on.
    /// </summary>
    static string OnDish => string.Join(" ", Dish.GetAllInChildren<DroppedItem>(true).Select(i => i.ItemId).Order());

    [Fact]
    public void Toppings_stay_on_the_dish_and_what_is_dragged_away_is_gone()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Small"));
        // Traces the count that Next depends on. The cherry makes one; the star dropped at +150,60
        // misses and disappears; the star at +40,20 makes two, and Next comes. The heart is first
        // placed and then dragged off onto the glass, then dropped far outside, and is gone both
        // times.
        game.Host.Play(
            """
            wait view DECORATING within 15
            wait 1.5
            touch ItemContainer0
            expect not object Next/Button
            wait 0.5
            drag ItemContainer1 to Milkshake/Body/Toppings +150,60 # beside them
            wait 0.5
            expect not object DecoStar
            drag ItemContainer1 to Milkshake/Body/Toppings +40,20
            wait object Next/Button
            wait 0.5
            touch ItemContainer2
            wait 0.5
            drag DecoHeart to Milkshake/Body/Glass
            wait 0.5
            expect not object DecoHeart
            drag ItemContainer2 to Milkshake/Body/Glass -300,-100
            wait 0.5
            expect not object DecoHeart
            """
        );
        Assert.Equal("", OnDish);
        Assert.Equal("Toppings", ((DecoratingStepView)FlowManager.Instance.CurrentView!).GetBoundsCollider()?.Owner.Name);
        game.Host.Play("touch Next/Button\nwait view EMPTY within 15");
        // The cherry and the star were the two left within the bounds, so these go along with the
        // dish into the next step.
        Assert.Equal("DecoCherry DecoStar", OnDish);
        // Once the step is left, the toppings can no longer be moved by touch.
        Assert.DoesNotContain(Dish.GetAllInChildren<TransformableController>(true), c => c.IsEnabled);

        // The way back through the pause popup opens the decorating step again, where the dish is
        // looked at once more.
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        game.Host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 1\nwait view DECORATING within 15\nwait 1");
        Assert.Equal("", OnDish);
    }

    [Fact]
    public void A_topping_that_still_falls_when_the_child_goes_on_lands_where_the_others_lie()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Small"));
        // There is no pause between the second topping and Next, so the heart is still falling
        // when the step is left.
        game.Host.Play(
            """
            wait view DECORATING within 15
            wait 1.5
            touch ItemContainer0
            wait 1
            touch ItemContainer2
            touch Next/Button
            wait view EMPTY within 15
            """
        );
        // Measured relative to the parent and without depth, so a dish that moves with the change
        // of step does not disturb the comparison.
        var places = Dish.GetAllInChildren<DroppedItem>(true).Select(i => (Vector2)i.Transform.LocalPosition).ToArray();
        Assert.Equal(2, places.Length);
        // Places that differ by 90 across and 120 in height are exactly 150 apart and still pass;
        // a topping that stopped halfway down would be further off.
        Assert.InRange(Vector2.Distance(places[0], places[1]), 0, 150); // each lies a little elsewhere
    }
}
