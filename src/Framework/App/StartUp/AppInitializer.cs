/*
 * Drives start-up from OnFrame. OnWake queues the authored modules, and each frame starts the next
 * one once the current one has reported back through its Succeeded or Failed event. When the queue
 * is empty, the game initializer runs, the start-up screen is told to hide, the follow-up actions
 * run and Initialized is raised. Three modules that succeed at once take frames one to three, and
 * the game starts in frame four.
 */
namespace Corvel.Initialization;

/// <summary>Starts one module a frame, then the game, then what follows start-up.</summary>
public sealed class AppInitializer : Component
{
    const string GameInitializerPath = "Initialization/GameInitializer";

    [Authored]
    ModuleInitializer[] _moduleInitializers = [];

    [Authored]
    ScriptableAction[] _postInitializationActions = [];

    static InitializationScreen? s_initializationScreen;
    ModuleInitializer? _currentInitializer;
    Queue<ModuleInitializer>? _queuedInitializers;

    public static event Action? Initialized;

    /// <summary>Start-up has run to its end.</summary>
    public static bool IsDone { get; private set; }

    public static void Quit() => App.Quit();

    protected override void OnWake()
    {
        if (ReferenceEquals(Log.Current, Log.Default))
            ConsoleLogger.SetEngineLogger(new ConsoleLogger([], [])); // tagged exceptions are written only through one
        _queuedInitializers = new(_moduleInitializers);
    }

    protected override void OnFrame()
    {
        // Waits while a module is still working, and does nothing more once start-up has handed
        // over to the game.
        if (_queuedInitializers is null || _currentInitializer != null)
            return;
        if (_queuedInitializers.Count > 0)
        {
            Process(_queuedInitializers);
            return;
        }
        // Set to null first, so later frames return early and the game is initialized only once.
        _queuedInitializers = null;
        InitializeGame();
    }

    void Process(Queue<ModuleInitializer> queue)
    {
        // Set before Initialize is called, because a module may succeed within that call and
        // OnSucceeded then clears the field.
        _currentInitializer = queue.Dequeue();
        // An empty slot costs one frame: the field stays null and the next frame takes the next
        // module.
        if (_currentInitializer is not { } module || module == null)
            return;
        // Removing before adding keeps a module that is listed twice from holding the handler
        // twice.
        module.Failed -= OnFailed;
        module.Failed += OnFailed;
        module.Succeeded -= OnSucceeded;
        module.Succeeded += OnSucceeded;
        module.Initialize();
    }

    void OnSucceeded(ScriptableInitializer initializer) => _currentInitializer = null;

    void OnFailed(ScriptableInitializer initializer)
    {
        // A halting failure also leaves the current module set, so the queue does not move on and
        // Initialized is not raised.
        if (initializer.HaltOnFailure)
            Enabled = false;
        else
            _currentInitializer = null;
    }

    /// <summary>A game that fails to start leaves the way to the first screen open: the child would look at an empty window.</summary>
    void InitializeGame()
    {
        if (Assets.ByPath<GameInitializer>(GameInitializerPath) is { } game)
            Guarded.Call(game.Initialize, game);
        else
            Log.Warning($"Missing GameInitializer (\"Resources/{GameInitializerPath}\").");
        OnGameInitializerSuccess();
    }

    /// <summary>
    /// Also reached when the game initializer is missing.
    /// </summary>
    void OnGameInitializerSuccess()
    {
        // Hide may only begin the leaving, as in FirstPicture, so the screen can outlast the steps
        // below.
        s_initializationScreen.Live?.Hide();
        foreach (var action in _postInitializationActions)
            if (action != null)
                Guarded.Call(action.Invoke);
        // Set before the event, so handlers that read IsDone see true.
        IsDone = true;
        Initialized.InvokeEach();
    }

    /// <summary>The picture that stands while the modules start.</summary>
    public static void Show(InitializationScreen template)
    {
        if (template == null)
            throw new ArgumentNullException(nameof(template));
        // A copy is shown, because OnHidden destroys the screen and the template must survive.
        s_initializationScreen = Copy(template);
        s_initializationScreen.Hidden += OnHidden;
        s_initializationScreen.Show();
    }

    static void OnHidden(InitializationScreen screen)
    {
        s_initializationScreen = null;
        screen.Hidden -= OnHidden;
        screen.Destroy();
    }
}
