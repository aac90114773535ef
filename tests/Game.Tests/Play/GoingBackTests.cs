/*
 * Goes back from a recipe step through the pause popup and watches what the screen shows on the
 * way. GoBackFrom opens the step, waits until its view has settled and touches Back; the test then
 * takes over while the step before is still opening.
 */
using Corvel.Flow;

namespace Corvel.Game.Tests.Play;

/// <summary>What a child sees on its way back to the step before.</summary>
public sealed class GoingBackTests : IDisposable
{
    const float Stride = 60;

    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    void GoBackFrom(string recipe, string step, string view)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view {view} within 20\nwait 2\ntouch PauseButton\nwait view PAUSE_POPUP\nwait 1\ntouch Panel/Back");
    }

    [Fact]
    public void A_dish_that_waits_out_of_sight_there_stays_in_its_oven()
    {
        GoBackFrom("Pizza", "Bake", "BAKE");
        game.Host.Play("wait view DYNAMIC_INGREDIENT_CUTTING within 15\nexpect not object Pizza");
    }

    [Theory]
    [InlineData("Pizza", "PlateSelection", "ADD_TO_ANCHORS", "Visual", "BAKE")]
    [InlineData("Sandwich", "CocktailPicksSelection", "ADD_TO_ANCHORS_AND_ASSEMBLE", "Lid", "BREAD_ASSEMBLING")]
    public void What_was_lifted_or_put_on_glides(string recipe, string step, string view, string part, string before)
    {
        GoBackFrom(recipe, step, view);
        var thing = SceneObject.Find(part)!.Transform;
        float height = thing.LocalPosition.Y;
        // Holds the largest change between two polls, not the whole way: heights of 0, 50 and 100
        // give 50, which is within Stride, although the part has moved by 100.
        float leap = 0;
        bool IsThere()
        {
            leap = MathF.Max(leap, MathF.Abs(thing.LocalPosition.Y - height));
            height = thing.LocalPosition.Y;
            // Another view, or the right one that is still opening, keeps the watch going.
            return FlowManager.Instance.CurrentView is { State: ViewStateId.Opened } now && now.Key == before;
        }
        Assert.True(game.Host.Until(IsThere, 15));
        Assert.InRange(leap, 0, Stride);
    }
}
