/*
 * Plays single steps of recipes in a running game and checks what one tap, or several at once,
 * sets going. Open loads the step through RecipeManager and gives its view two seconds to settle,
 * and only then may a test touch anything. The outcome is mostly told by the wait that ends a
 * script, so a view or value that does not come in time is the failure.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>What waits beside its goal goes there when it is tapped, also when several hands tap at once.</summary>
public sealed class TapTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    void Open(string recipe, int step, string view)
    {
        Assert.True(RecipeManager.Instance.LoadRecipe(recipe, step));
        game.Host.Play($"wait view {view} within 20\nwait 2");
    }

    const string Pour = "wait object TiltButtonContainer/Button within 20\ntouch TiltButtonContainer/Button\n";

    [Theory]
    [InlineData("Sandwich", 2, "ADD_INGREDIENTS", "OliveOil Basil Parmesan SunflowerSeeds", Pour + "wait view APPLIANCE_MENU within 25")]
    [InlineData("Cupcake", 4, "BOWL_TRANSFER", "TransferCupcakePot", Pour + "wait view BAKE within 15")]
    [InlineData("Cookie", 10, "DRAG_TO_ANCHOR", "Carrier1 Carrier2 Carrier3", "wait view CUSTOM_ICING within 15")]
    [InlineData("Pizza", 3, "DIP_AND_REVEAL", "SauceSpoon", "wait value SauceSpoon DipAndRevealTool.IsFull = true within 3")]
    [InlineData(
        "Sushi",
        3,
        "RICE_TRANSFER",
        "CookedRice/Handle",
        "wait 5\ntouch CookedRice/Handle\nwait value FallenRice/CookedRice/Two CorvelSprite.Alpha = 1 within 3"
    )]
    [InlineData("Workshop", 13, "DIPPING", "FruitStick/Fruit", "wait view ADD_FOOD_COLORING within 15")]
    public void What_waits_goes_where_it_belongs(string recipe, int step, string view, string things, string then)
    {
        Open(recipe, step, view);
        // The spaces between the names become touches of the same moment: "Carrier1 Carrier2"
        // turns into "touch Carrier1", then "and touch Carrier2". A name in things can therefore
        // hold no space itself.
        game.Host.Play("touch " + things.Replace(" ", "\nand touch ") + "\n" + then);
    }

    [Fact]
    public void Who_presses_pause_while_the_tilt_button_pops_up_pours_nothing()
    {
        Open("Cupcake", 4, "BOWL_TRANSFER");
        game.Host.Play("touch TransferCupcakePot\nwait object TiltButtonContainer/Button within 20\nwait 0.1\ntouch PauseButton");
        game.Host.Play("wait view PAUSE_POPUP within 2");
    }

    [Fact]
    public void What_cannot_be_used_gives_way_at_least()
    {
        Open("Cupcake", 0, "ADD_INGREDIENTS");
        var bowl = RecipeManager.Instance.BowlsInRecipe!["CupcakeBowl"].Owner;
        // The finger is put down and not lifted, so the tween looked for two frames later answers
        // the press and not a finished tap.
        Inputs.ReportDown(1, TouchScript.PlaceOf(bowl)!.Value);
        game.Host.Frames(2);
        Assert.True(Tweens.IsTweening(bowl));
    }
}
