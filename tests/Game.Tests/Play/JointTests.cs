/*
 * Follows a dish frame by frame from one recipe step into the next and checks that it neither
 * disappears nor jumps. CookingGame opens the recipe at a step, a script works the oven or the
 * pouring, and the tests read the dish out of RecipeManager. The watch has to begin before the
 * view changes, since the change is what it is about.
 */
using Corvel.Flow;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>From step to step nothing vanishes here and stands there.</summary>
public sealed class JointTests : IDisposable
{
    /// <summary>
    /// The farthest that a dish may move between two looks, in units of its position.
    /// </summary>
    const float LongestWayInAFrame = 120;

    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("Cake", "Bake", "CakeOven", "Cake")]
    [InlineData("Cookie", "Bake", "CookieOven", "CookieTray")]
    [InlineData("Pizza", "Bake", "PizzaOven", "Pizza")]
    [InlineData("Soup", "Boiling", "Boiler", "SoupPot")]
    public void What_was_heated_is_carried_to_the_next_step(string recipe, string step, string tool, string dish)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait object {tool}/Button within 20\nwait 1\nhold {tool}/Button for 2.8");
        // Remembered while the heating step is still open; the watch below knows by it when
        // another view has come.
        string view = FlowManager.Instance.CurrentView!.Key;
        var thing = RecipeManager.Instance.GetRecipeItem(dish)!;
        Vector3? before = null;
        bool hasComeOut = false;
        bool IsNextStepOpen()
        {
            // Before its first sight the dish may be hidden, in a closed oven for example. Once it
            // was seen, it has to stay visible.
            Assert.False(before is not null && !thing.Owner.ActiveInScene, "it has vanished");
            if (thing.Owner.ActiveInScene)
            {
                var now = thing.Transform.Position;
                // At first sight there is no earlier place, so the distance is 0. Depth is left
                // out, because only two dimensions are compared.
                Assert.InRange(Vector2.Distance(before ?? now, now), 0, LongestWayInAFrame);
                before = now;
            }
            // A moment without a current view counts as the same step, so the last line reads the
            // view only when there is one.
            bool isSameStep = FlowManager.Instance.CurrentView is not { } current || current.Key == view;
            hasComeOut |= isSameStep && thing.Owner.ActiveInScene;
            return !isSameStep && FlowManager.Instance.CurrentView!.State == ViewStateId.Opened;
        }
        Assert.True(game.Host.Until(IsNextStepOpen, 30));
        // Without this the test would also pass for a dish that first shows up in the next step.
        Assert.True(hasComeOut);
    }

    [Fact]
    public void Batter_that_was_just_poured_is_seen_from_the_side_in_the_oven()
    {
        CookingGame.Open("Cake", "PourBatter");
        game.Host.Play("wait view BOWL_TRANSFER within 20\nwait 2");
        // Milk is put into the bowl directly, since opening the recipe here skips the steps that
        // would have filled it, and pouring needs something to pour.
        var raw = RecipeManager.Instance.GetRecipeItem("RawCake")!;
        ((Bowl)RecipeManager.Instance.BowlsInRecipe!["CakeBowl"]).AddIngredient("Milk", 500, true);
        game.Host.Play("drag CakeBowl to RawCake\nwait 1\ntouch TiltButtonContainer/Button\nwait view BAKE within 20\nwait 2");
        // Seen from the side the batter is flatter, so its height must be scaled to between half
        // and four fifths.
        Assert.InRange(raw.Transform.LocalScale.Y, 0.5f, 0.8f);
    }
}
