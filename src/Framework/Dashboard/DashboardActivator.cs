/*
 * Watches for the opening gesture and brings the developers' window when it succeeds. Initialize
 * loads the configuration, hands it to Dashboard and copies the template that carries this
 * component. From then on OnFrame counts taps, TryActivate decides, and ActivateDashboard copies
 * the window the first time and reuses it later. Configuration, handles and window are static, so
 * the static methods work without an instance.
 */
using Corvel.AgeGates;
using Corvel.Authentication;
using Corvel.Configurations;

namespace Corvel.Debugging.Dashboard;

/// <summary>
/// Three quick taps in the upper right corner open the developers' window. In a released game they do nothing, unless its document
/// allows it, the device is one of the makers' and whoever taps knows the code.
/// </summary>
public sealed class DashboardActivator : Component
{
    const string ActivatorKey = "5e198b3ffc5d149618103db35bfad966";
    const string DashboardKey = "87f38aeece76b4e3bb0ae5aa47d33837";
    const float TapInterval = 0.4f;
    const int TapsNeeded = 3;

    /// <summary>
    /// Set on every way into ActivateDashboard and static, so the code is asked for at most until
    /// the first opening of a run.
    /// </summary>
    static bool s_accessCodeUsedThisSession;
    static DashboardConfiguration? s_configuration;
    static Dashboard? s_dashboard;
    static AssetHandle? s_activatorHandle;
    static AssetHandle? s_dashboardHandle;
    static bool s_isInitialized;

    /// <summary>Shares of the screen's width and height.</summary>
    [Authored]
    Vector2 _hitZone = new(0.15f, 0.15f);

    int _tapCount;
    float _timeAtLastTap;

    // ---- start ----

    public static void Initialize()
    {
        // The flag is set only when the copy arrives; the valid handle covers the time between, so
        // a second call does not ask twice.
        if (s_isInitialized || s_activatorHandle is { IsValid: true })
            return;
        s_configuration = DataAsset.Create<DashboardConfiguration>();
        // Listening starts before Load, so an update raised during loading is not missed.
        s_configuration.Updated += OnConfigurationUpdated;
        s_configuration.Load();
        Dashboard.UpdateConfiguration(s_configuration);
        if (!Assets.Has<SceneObject>(ActivatorKey))
            return;
        s_activatorHandle = Template.Copy(ActivatorKey, null, made =>
        {
            made.Keep();
            s_isInitialized = true;
        });
    }

    static void OnConfigurationUpdated(DynamicConfiguration configuration)
    {
        // A configuration of another type becomes null here, which TryActivate treats as not
        // enabled.
        s_configuration = configuration as DashboardConfiguration;
        Dashboard.UpdateConfiguration(s_configuration);
    }

    protected override void OnDestroyed()
    {
        s_activatorHandle?.Release();
        s_dashboardHandle?.Release();
    }

    // ---- the gesture ----

    /// <summary>A mouse is a finger too.</summary>
    protected override void OnFrame()
    {
        for (int i = 0; i < Inputs.FingerCount; i++)
        {
            var finger = Inputs.GetFinger(i);
            // Fingers are counted singly: two lifted in the zone in one frame make two taps.
            if (finger.Phase == FingerPhase.Ended && IsValidInputPosition(finger.Position))
                InputOccurred();
        }
    }

    bool IsValidInputPosition(Vector2 position) =>
        position.X >= Window.Width - _hitZone.X * Window.Width && position.Y >= Window.Height - _hitZone.Y * Window.Height;

    void InputOccurred()
    {
        float now = Time.Now;
        // Each gap is measured from the tap before, not from the first. Taps at 1.0, 1.3 and 1.6
        // count 1, 2, 3; one at 1.8 instead of 1.6 starts again at 1.
        if (now > _timeAtLastTap + TapInterval)
            _tapCount = 1;
        else if (++_tapCount == TapsNeeded)
        {
            _tapCount = 0;
            if (!TryActivate())
                return;
        }
        _timeAtLastTap = now;
    }

    /// <summary>Whoever is refused learns nothing.</summary>
    static bool TryActivate()
    {
        if (!BuildInfo.IsDevelopmentBuild)
        {
            if (s_configuration is not { Enabled: true } || CoreServices.Get<IAuthenticationService>() is not { IsAuthenticated: true })
                return false;
            if (!s_accessCodeUsedThisSession)
            {
                AccessCodeAgeGate.Show(ActivateDashboard);
                // True means only that the gate was shown; the window opens when the gate calls
                // back.
                return true;
            }
        }
        ActivateDashboard();
        return true;
    }

    // ---- opening ----

    public static void ActivateDashboard()
    {
        s_accessCodeUsedThisSession = true;
        // With a valid handle but no window yet, nothing is done, since Open activates it on
        // arrival.
        if (s_dashboard != null)
            s_dashboard.Activate();
        else if (s_dashboardHandle is not { IsValid: true })
            s_dashboardHandle = Template.Copy(DashboardKey, null, Open);
    }

    static void Open(SceneObject made)
    {
        made.Keep();
        s_dashboard = made.Get<Dashboard>();
        s_dashboard.Live?.Activate();
    }
}
