/*
 * Prepares a CookingGame in which the dashboard can be looked for, under a chosen kind of build,
 * settings, device and access code. The constructor writes the settings to disk, adds them as an
 * asset root and sets the services, and only then calls Start, which runs the dashboard's
 * initializer. Tests then use Tap and Open, and reach the window through the static members, which
 * search the current scene objects.
 */
using Corvel.Addressables;
using Corvel.Authentication;
using Corvel.Debugging.Dashboard;
using Corvel.Debugging.Dashboard.Initialization;
using Corvel.Game.Tests.Play;
using Corvel.UI;

namespace Corvel.Game.Tests.Developers;

/// <summary>A game at rest in which somebody looks for the developers' window.</summary>
sealed class DeveloperGame : IDisposable
{
    /// <summary>
    /// Gives the same answer for its whole life, so a test decides at the start whether the device
    /// counts as one of the makers' own.
    /// </summary>
    sealed class Device(bool isOwn) : IAuthenticationService
    {
        public event Action<IAuthenticationService>? Updated;
        public bool IsAuthenticated => isOwn;

        public void Refresh() => Updated?.Invoke(this);
    }

    readonly CookingGame game = new();

    /// <summary>Without a code no gate has an answer.</summary>
    public DeveloperGame(bool isForDevelopers, bool isEnabled = false, bool isOwnDevice = false, string code = "", string tabs = "Home")
    {
        if (isForDevelopers)
            Host.BecomeDevelopmentBuild();
        string folder = Path.Combine(Host.DataFolder, "settings");
        // With two dollar signs only doubled braces are filled in, and single ones stay JSON. The
        // tabs go between one pair of quotes, so they form a single name.
        Write(
            folder,
            "Configs/DebuggingDashboard.json",
            $$"""{"Enabled": {{(isEnabled ? "true" : "false")}}, "AuthorizedTabNames": ["{{tabs}}"]}"""
        );
        if (code.Length > 0)
            Write(folder, "Security/AccessCodeAgeGate.asset.xml", $"<AccessCodeAgeGate _accessCode=\"{code}\"/>");
        Assets.AddRoot(folder, true);
        CoreServices.Set<IAuthenticationService>(new Device(isOwnDevice));
        new SceneObject("Events").Add<CUIEventSystem>();
        SyncAddressables.Initialize();
        Host.Frames(2);
        Start();
    }

    public TestHost Host => game.Host;
    public static Dashboard? Window => SceneObject.FindFirst<Dashboard>(true);
    /// <summary>
    /// Asks for the object "Behind" and not for the window, since a Dashboard may exist while it is
    /// closed.
    /// </summary>
    public static bool IsOpen => SceneObject.Find("Behind") is not null;

    public void Start()
    {
        DataAsset.Create<DashboardInitializer>().Initialize();
        Host.Frames(3);
    }

    static void Write(string folder, string name, string text) => TestHost.Write(Path.Combine(folder, name), text);

    /// <summary>
    /// Three quick touches at this spot are what the dashboard waits for; two are not enough.
    /// </summary>
    public void Tap(int times = 3)
    {
        Host.Play($"touch 1015,760 times {times}");
        Host.Frames(5);
    }

    /// <summary>
    /// Taps only if the window is closed, because further taps would act on an open one. Where a
    /// code is asked for, it must be entered first, or there is no window to load into.
    /// </summary>
    public void Open(string tab)
    {
        if (!IsOpen)
            Tap();
        Window!.LoadContent(tab);
        Host.Frames(6);
    }

    public void Dispose() => game.Dispose();
}
