/*
 * Opens steps in which the child chooses or finishes something and checks what can be seen
 * meanwhile. A script waits for the view and a little longer, so that things have stopped moving,
 * and then positions are read from the scene. IsOnScreen decides what counts as being in sight.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

public sealed class WaitingTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The origin is the middle of a screen of 1024 by 768. Only the centre of a thing is tested,
    /// and one exactly on the edge is already outside.
    /// </summary>
    static bool IsOnScreen(Vector3 at) => MathF.Abs(at.X) < 512 && MathF.Abs(at.Y) < 384;

    [Theory]
    [InlineData("Cupcake", "Cups", "ADD_ONE_TO_MANY_ANCHORS", "CupcakeBowl")]
    [InlineData("Cookie", "PlateSelection", "ADD_TO_ANCHORS", "CookieTray")]
    [InlineData("Cake", "MoldSelection", "ADD_TO_ANCHORS", "CakeBowl")]
    [InlineData("Kebabs", "SkewerSelection", "KEBAB_ADD_TO_ANCHORS", "FruitBowl")]
    public void What_was_made_stays_in_sight_while_the_child_chooses(string recipe, string step, string view, string made)
    {
        CookingGame.Open(recipe, step);
        game.Host.Play($"wait view {view} within 20\nwait 2");
        var item = RecipeManager.Instance.GetRecipeItem(made)!;
        Assert.True(item.Owner.ActiveInScene && IsOnScreen(item.Transform.Position));
        // At 100,100 the distance is about 141, so the thing must be drawn smaller than full size;
        // at 120,120 it is about 170 and may keep its size.
        bool isAside = ((Vector2)item.Transform.Position).Length > 150;
        Assert.True(isAside || item.Transform.LocalScale.X < 1); // it does not take the place of what is chosen
    }

    [Theory]
    [InlineData("Cake"), InlineData("CakeHalloween"), InlineData("CakeEaster"), InlineData("CakeChristmas"), InlineData("CakeValentine")]
    public void A_cake_of_any_season_lies_there_before_it_has_a_plate(string recipe)
    {
        CookingGame.Open(recipe, "PlateSelection");
        game.Host.Play("wait view ADD_TO_ANCHORS within 20\nwait 2");
        Assert.NotNull(RecipeManager.Instance.GetRecipeItem("Cake")!.GetInChildren<CakeBaked>());
    }

    [Fact]
    public void The_pause_button_leaves_for_the_celebration()
    {
        CookingGame.Open("Cupcake", "Sprinkles");
        game.Host.Play("wait view SPRINKLES within 20\nwait 1.5");
        var button = SceneObject.Find("PauseButton")!.Transform;
        Assert.True(IsOnScreen(button.Position));
        game.Host.Play("touch Next/Button\nwait view REVEAL_PAYOFF within 20\nwait 1");
        // The same transform is read again, so the button must really have moved out and not
        // merely have been hidden.
        Assert.False(IsOnScreen(button.Position));
    }
}
