using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;

/// <summary>Begins with a step of a dish, and does what lines of a script say.</summary>
abstract class ScriptedChild : IDisposable
{
    protected readonly TestHost host = new();

    protected ScriptedChild(string content, string recipe, int step = 0)
    {
        Assets.AddRoot(content);
        var options = new StartOptions();
        GameStart.AddOptions(options);
        options.Read(["--recipe", recipe, "--step", $"{step}"]);
        GameStart.Run();
    }

    public void Dispose()
    {
        host.Errors.Clear(); // other checks look for them
        host.Dispose();
    }

    protected static RecipeStep? StepNow() =>
        RecipeManager.IsInstanceNull || RecipeManager.Instance.Recipe is null ? null : RecipeManager.Instance.GetCurrentRecipeStep();

    protected bool Arrives() =>
        host.Until(() => StepNow() is not null && FlowManager.Instance is { IsBusy: false, CurrentView.State: ViewStateId.Opened }, 20);

    /// <summary>False where there is no way back: in a menu, or at a present that waits for its child.</summary>
    protected bool PressesBack()
    {
        if (!Does("touch PauseButton"))
            return false;
        if (Does("wait 1\ntouch Panel/Back"))
            return true;
        Does("touch Panel/Play");
        return false;
    }

    /// <summary>False where a line cannot be done.</summary>
    protected bool Does(string lines)
    {
        var play = TouchScript.FromText(lines);
        while (play.Step())
            host.Frame();
        return play.Fault is null;
    }
}
