namespace Corvel.Player;

/// <summary>Plays a script in the window, then ends the program and says how it went. A logged error is a failure too.</summary>
sealed class ScriptReport
{
    readonly TouchScript script;
    readonly List<string> errors = [];

    public ScriptReport(TouchScript script, string? pictures)
    {
        this.script = script;
        script.PictureFolder = pictures;
        Web.Opened = _ => true; // no browser comes up that nobody closes
        Log.Written += (text, _, level) =>
        {
            if (level is LogLevel.Error or LogLevel.Exception or LogLevel.Assertion && !script.Allowed.Exists(text.Contains))
                errors.Add(text);
        };
    }

    public bool IsFine { get; private set; }

    public void Step()
    {
        if (App.IsQuitAsked || script.Step())
            return;
        IsFine = script.Fault is null && errors.Count == 0;
        if (!IsFine && script.PictureFolder is { } folder)
            GameWindow.SavePicture(Path.Combine(folder, script.Name + "-failed.png"));
        if (script.Fault is { } fault)
            Console.Error.WriteLine(fault);
        if (errors.Count > 0)
            Console.Error.WriteLine($"{errors.Count} errors were logged, the first: {errors[0]}");
        Console.WriteLine($"{(IsFine ? "passed" : "FAILED")} {script.Name}, {Time.ExactNow:0.0} s of play");
        App.Quit();
    }
}
