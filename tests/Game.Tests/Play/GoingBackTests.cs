namespace Corvel.Game.Tests.Play;

/// <summary>What a child sees on its way back to the step before.</summary>
public sealed class GoingBackTests : IDisposable
{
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
}
