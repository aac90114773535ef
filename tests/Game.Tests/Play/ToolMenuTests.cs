/*
 * Tries out orders of pulling, tapping, pausing and choosing a tool, with gaps of different
 * lengths between them, and checks that a usable tool is there in the end. The test opens the step
 * anew for each gap, lets Do carry out the words of the order, and then polls HasTool for up to 30
 * seconds. HasTool is no mere question: it taps whatever should lead on, as a patient child would.
 * Fingers have fixed numbers, 1 for pulling, 2 for the pause, 3 for choices and 4 for the help at
 * the end, so they do not get mixed up.
 */
using Corvel.Flow;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>However a choice from the tray, the pause and the menu of tools fall together, the child gets its tool in the end.</summary>
public sealed class ToolMenuTests : IDisposable
{
    /// <summary>
    /// Gaps in frames, used before the first action and after each one. With 0 an action follows at
    /// once on the one before; with 60 there is time for much of what it has started.
    /// </summary>
    static readonly int[] s_gaps = [0, 1, 3, 8, 20, 33, 60];

    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("Kebabs", "Cutting", "pull", "pause", "drop")]
    [InlineData("Kebabs", "Cutting", "pause", "pull", "drop")]
    [InlineData("Kebabs", "Cutting", "pull", "drop", "pause")]
    [InlineData("Kebabs", "Cutting", "tap", "pause", "tap")]
    [InlineData("Kebabs", "Cutting", "tap", "menu", "pause", "tool")]
    [InlineData("Kebabs", "Cutting", "tap", "menu", "tool", "pause")]
    [InlineData("Kebabs", "Cutting", "tap", "menu", "tool", "tool", "tap")]
    [InlineData("Soup", "Vegetables", "pull", "pause", "drop")]
    [InlineData("Soup", "Vegetables", "pause", "pull", "drop")]
    [InlineData("Soup", "Vegetables", "tap", "pause", "tap")]
    [InlineData("Milkshake", "Blend", "pause", "tool")]
    [InlineData("Milkshake", "Blend", "menu", "pause", "tool")]
    [InlineData("Milkshake", "Blend", "menu", "tool", "pause")]
    [InlineData("Cookie", "Mixing", "menu", "tool", "pause")]
    [InlineData("Kebabs", "Freeze", "menu", "tool", "pause")]
    public void The_child_gets_its_tool(string recipe, string step, params string[] order)
    {
        // Failures are gathered and not asserted one by one, so a single run names all the gaps at
        // which an order gets stuck.
        List<string> failed = [];
        foreach (int gap in s_gaps)
        {
            CookingGame.Open(recipe, step);
            game.Host.Until(() => Current?.StepNickName == step && FlowManager.Instance is { IsBusy: false }, 20);
            // An order that begins with the menu does not wait for the view to be fully open, as
            // Do itself waits for the button of the tool to appear.
            if (order[0] != "menu")
                game.Host.Until(() => FlowManager.Instance.CurrentView is { State: ViewStateId.Opened }, 20);
            game.Host.Frames(gap);
            foreach (string what in order)
            {
                Do(what);
                game.Host.Frames(gap);
            }
            Inputs.ReportUp(1, default);
            if (!game.Host.Until(HasTool, 30))
                failed.Add($"{string.Join(", ", order)}, {gap} frames between: {FlowManager.Instance.CurrentView?.Key}");
        }
        Assert.Empty(failed);
    }

    static RecipeStep? Current => RecipeManager.Instance.GetCurrentRecipeStep();

    static Vector2? PlaceOf(string name) => SceneObject.Find(name) is { } thing ? TouchScript.PlaceOf(thing) : null;

    void Do(string what)
    {
        if (what == "menu")
            game.Host.Until(() => PlaceOf("ApplianceButton(Clone)") is not null, 3);
        else if (what == "pull")
        {
            var at = PlaceOf("ItemContainer1") ?? default;
            Inputs.ReportDown(1, at);
            game.Host.Frames(2);
            // The piece is first drawn sideways out of the tray and only then taken to the middle
            // of things. The finger stays down until "drop" lifts it at that same place.
            Inputs.ReportMove(1, at - new Vector2(150, 0));
            game.Host.Frames(2);
            Inputs.ReportMove(1, new Vector2(400, 400));
        }
        else if (what == "drop")
            Inputs.ReportUp(1, new Vector2(400, 400));
        else if (what == "pause")
            Tap(2, "PauseButton");
        else
            Tap(3, what == "tool" ? "ApplianceButton(Clone)" : "ItemContainer1");
    }

    void Tap(int finger, string name)
    {
        // What is not on the screen is passed over without failing, since in some orders the pause
        // or the menu has taken it away by then.
        if (PlaceOf(name) is not { } at)
            return;
        Inputs.ReportDown(finger, at);
        game.Host.Frames(2);
        Inputs.ReportUp(finger, at);
    }

    /// <summary>Touches whatever leads on.</summary>
    bool HasTool()
    {
        if (FlowManager.Instance.IsBusy)
            return false;
        string? view = FlowManager.Instance.CurrentView?.Key;
        // A tool that lies behind the pause or the menu does not count yet, because the child
        // cannot use it.
        if (SceneObject.FindFirst<ApplianceTool>() is { Owner.ActiveInScene: true } && view is not ("PAUSE_POPUP" or "APPLIANCE_MENU"))
            return true;
        Tap(
            4,
            view == "PAUSE_POPUP" ? "Play"
                : view == "APPLIANCE_MENU" ? "ApplianceButton(Clone)"
                : "ItemContainer2"
        );
        // Half a hundred frames would be too many and none too few: 30 let the tap take effect
        // before the next poll looks again and perhaps taps once more.
        game.Host.Frames(30);
        return false;
    }
}
