namespace Corvel.Engine;

/// <summary>The program as a whole: its life, focus and pause; its name, version and language stand in `Services/App.Facts.cs`.</summary>
public static partial class App
{
    static App() =>
        Statics.OnReset(() =>
        {
            IsDevelopmentBuild = IsBuiltForDevelopers;
            IsRunning = true;
            HasFocus = true;
            IsPaused = false;
            quitAsked = false;
            FocusChanged = null;
            PauseChanged = null;
            Quitting = null;
        });

    static bool quitAsked;

    /// <summary>True until quitting begins.</summary>
    public static bool IsRunning { get; private set; } = true;
    public static bool HasFocus { get; private set; } = true;

    /// <summary>Minimised, hidden or suspended: no frames run.</summary>
    public static bool IsPaused { get; private set; }

    /// <summary>True after `Quit`: the window then ends its loop.</summary>
    public static bool IsQuitAsked => quitAsked;
    public static bool IsEditor => false;

    /// <summary>Whether this is the build with the developers' windows; only tests change it.</summary>
    public static bool IsDevelopmentBuild { get; internal set; } = IsBuiltForDevelopers;
#if DEVELOPMENT_BUILD
    const bool IsBuiltForDevelopers = true;
#else
    const bool IsBuiltForDevelopers = false;
#endif

    public static event Action<bool>? FocusChanged;
    public static event Action<bool>? PauseChanged;
    public static event Action? Quitting;

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => quitAsked = true;

    public static void SetFocus(bool hasFocus)
    {
        if (HasFocus == hasFocus)
            return;
        HasFocus = hasFocus;
        if (!hasFocus)
            Inputs.CancelAll();
        FocusChanged.InvokeEach(hasFocus);
        FrameLists.ForApp(Callbacks.Focus, hasFocus ? static c => c.OnAppFocus(true) : static c => c.OnAppFocus(false));
    }

    public static void SetPaused(bool isPaused)
    {
        if (IsPaused == isPaused)
            return;
        IsPaused = isPaused;
        if (isPaused)
            Inputs.CancelAll();
        PauseChanged.InvokeEach(isPaused);
        FrameLists.ForApp(Callbacks.Pause, isPaused ? static c => c.OnAppPaused(true) : static c => c.OnAppPaused(false));
        if (isPaused)
            Preferences.Save();
    }

    /// <summary>The end: callbacks, then everything is destroyed. Called by the host.</summary>
    public static void Shutdown()
    {
        if (!IsRunning)
            return;
        FrameLists.ForApp(Callbacks.Quit, static c => c.OnAppQuit());
        Quitting.InvokeEach();
        IsRunning = false;
        foreach (var scene in Scenes.AllWithKept)
        foreach (var root in scene.Roots.ToArray())
            EngineObject.DestroyNow(root);
        Preferences.Save();
    }
}
