/*
 * Gives the game one access point to the drawer. Load copies the controller and its UI from a
 * template, loads the configuration and counts the launch; Enable and Disable then pass locations
 * on to the controller. The properties read through to the controller and the UI and fall back to
 * a neutral value while these are missing or destroyed. The launch and game loop counters live in
 * the save data, where the controller reads them to choose a start state.
 */
using Corvel.Advertising.Helpers;
using Corvel.Configurations;
using Corvel.Saving;

namespace Corvel.CorvelNetwork;

/// <summary>
/// A drawer with the maker's other games, which a screen may show at a place that the document knows. It is there from the start of the
/// game until the first place is left.
/// </summary>
public sealed class CrossPromoDrawer : SingletonComponent<CrossPromoDrawer>
{
    public const string LaunchCountKey = "CrossPromoLaunchCount";
    public const string GameLoopsCountKey = "CrossPromoGameLoopsCount";
    const int LastCount = int.MaxValue - 1;

    CrossPromoController? _controller;
    CrossPromoUI? _ui;

    /// <summary>Comes once, with the first document.</summary>
    public static event Action<CrossPromoConfiguration>? ConfigurationUpdated;
    public static bool IsReady { get; private set; }

    /// <summary>
    /// Subscribe after Load: without a live controller, adding and removing a handler do nothing.
    /// </summary>
    public event Action<IReadOnlyList<string>>? CrossPromoControllerClosed
    {
        add => _controller.Live?.CrossPromoClosed += value;
        remove => _controller.Live?.CrossPromoClosed -= value;
    }
    public event Action? TrayOpened
    {
        add => _ui.Live?.TrayOpened += value;
        remove => _ui.Live?.TrayOpened -= value;
    }
    public event Action? TrayClosed
    {
        add => _ui.Live?.TrayClosed += value;
        remove => _ui.Live?.TrayClosed -= value;
    }

    public CrossPromoConfiguration? Configuration { get; private set; }

    /// <summary>Taps lead to the store without a question.</summary>
    public bool SuppressExitGate { get; set; }
    public string CurrentLocationName => _controller.Live?.CurrentLocationName ?? "";
    public CrossPromoLocation? CurrentLocation => _controller.Live?.CurrentLocation;
    public bool IsActive => _controller is { IsDestroyed: false, IsActive: true };
    public CrossPromoController.eState CurrentState =>
        _controller.Live?.CurrentState ?? CrossPromoController.eState.HIDE_WITHOUT_TRAY_BUTTON;
    public bool IsVisible => _ui is { IsDestroyed: false, IsVisible: true };

    /// <summary>Counts a launch.</summary>
    public void Load(SceneObject? controllerTemplate)
    {
        // Without a template there is no controller or UI, but the configuration is still loaded
        // and the launch counted.
        if (controllerTemplate != null)
        {
            var copy = Copy(controllerTemplate);
            copy.MoveUnder(Owner, keepWorld: true);
            _ui = copy.Get<CrossPromoUI>();
            _controller = copy.Get<CrossPromoController>();
            _controller?.Init(_ui);
        }
        // A second Load keeps the configuration, yet counts another launch.
        if (Configuration is null)
        {
            Configuration = DataAsset.Create<CrossPromoConfiguration>();
            // Subscribed before Load, so that an update raised during the call is not missed.
            Configuration.Updated += OnConfigurationUpdated;
            Configuration.Load();
        }
        IncrementAndSaveCounter(LaunchCountKey);
    }

    void OnConfigurationUpdated(DynamicConfiguration configuration)
    {
        // Removed at the first update, which is why the static event is raised once per
        // configuration.
        configuration.Updated -= OnConfigurationUpdated;
        ConfigurationUpdated?.Invoke((CrossPromoConfiguration)configuration);
        // Set after the handlers have run, so during the first event they still read false.
        IsReady = true;
    }

    public static void GameLoopCompleted() => IncrementAndSaveCounter(GameLoopsCountKey);

    public static void IncrementAndSaveCounter(string saveKey)
    {
        int count = SaveManager.Instance.Load(saveKey, 0);
        // Starts again at 0 once the count reaches int.MaxValue - 1, so adding 1 cannot overflow.
        SaveManager.Instance.Save(saveKey, count >= LastCount ? 0 : count + 1);
    }

    /// <summary>A screen that opens will soon enable this place.</summary>
    public void ReadAhead(string locationName)
    {
        if (Configuration is { Enabled: true } configuration && AdvertisementHelper.AreAllowed)
            _controller.Live?.ReadAhead(locationName, configuration);
    }

    public void Enable(string locationName)
    {
        // A location that fails one of these checks also ends the one before it, because the call
        // turns into Disable.
        if (
            Configuration is not { Enabled: true } configuration
            || !AdvertisementHelper.AreAllowed
            || ShouldSkipLocation(locationName)
            || _ui == null
        )
            Disable();
        else
            _controller.Live?.Enable(locationName, configuration);
    }

    public void Disable()
    {
        // The next location asks its question again.
        SuppressExitGate = false;
        _controller.Live?.Disable();
    }

    public void SetVisible(bool visible, bool instant) => _ui.Live?.SetVisible(visible, instant);

    /// <summary>
    /// With SkipUntilSessionCount 3, launches 1 and 2 are skipped and the third is not. A missing
    /// counter is read as 1, the first launch. A location that the configuration does not know is
    /// not skipped.
    /// </summary>
    public bool ShouldSkipLocation(string locationName) =>
        Configuration?.Locations.GetValueOrDefault(locationName) is { } location
        && SaveManager.Instance.Load(LaunchCountKey, 1) < location.SkipUntilSessionCount;

    /// <summary>Somebody has passed the question.</summary>
    public void ShouldSuppressExitGate() => SuppressExitGate = Configuration is { SuppressExitGate: true };
}
