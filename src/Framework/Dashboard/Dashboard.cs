/*
 * Opens, closes and locks the developers' window and keeps it inside the screen's safe area.
 * Activate makes and loads the contents, fills the dropdown, shows the window and goes to the home
 * tab; Deactivate saves the contents and takes all this down again. The lock is static state
 * beside the window's own: it leaves the window faintly visible without touches, and the next
 * Activate only lifts it. OnFrame works apart from both and moves the anchors when the safe area
 * changes.
 */
using Corvel.Advertising;
using Corvel.Downloads.Debug;
using Corvel.TouchInput;
using Corvel.UI;

namespace Corvel.Debugging.Dashboard;

/// <summary>
/// The developers' window over the running game. It finds its tabs by itself: every class that is an `IContent`. A released game shows
/// only those that its document names.
/// </summary>
public sealed partial class Dashboard : Component
{
    const float LockedOpacity = 0.3f;

    [Authored]
    WidgetGroup? _canvasGroup;

    [Authored]
    WidgetRect? _displayParent;

    [Authored]
    WidgetRect? _tabButtonParent;

    [Authored]
    WidgetDropdown? _tabDropdown;

    [Authored]
    WidgetScroll? _tabScrollView;

    [Authored]
    WidgetRect? _scrollViewDefaultContent;

    [Authored]
    FPSDisplay? _fpsDisplay;

    [Authored]
    CUIEventSystemController? _eventSystem;

    [Authored]
    TouchBlocker? _mainTouchBlocker;

    Area _lastSafeArea;

    static bool s_isLocked;

    /// <summary>It stays in sight, and the game has the fingers.</summary>
    public static bool IsLocked => s_isLocked;

    bool IsShown => _displayParent is { IsDestroyed: false } display && display.Owner.Active;

    protected override void OnWake() => DebugWindow.ShouldShowDebugButton += () => IsShown;

    // ---- opening and closing ----

    [Callable]
    public void Activate()
    {
        // The lock is asked first because a locked window is still shown: the next test would only
        // change the tab and leave it locked.
        if (s_isLocked)
        {
            ResetLockState();
            return;
        }
        if (IsShown)
        {
            LoadContent(HomeTab.TabName);
            return;
        }
        InstanceAllContents();
        LoadAllContents();
        PopulateDropdown();
        LoadPrefabs();
        // Resetting before Show lets the window appear opaque and ready for touches, whatever a
        // former lock left behind.
        ResetLockState();
        Show(true);
        LoadContent(HomeTab.TabName);
        if (_eventSystem != null)
            InputSystemHandler.ActivateSystem(_eventSystem.Id);
    }

    [Callable]
    public void Deactivate()
    {
        InputSystemHandler.DeactivateCurrentSystem();
        Show(false);
        // Saving has to come before the contents are unloaded and dropped.
        SaveAllContents();
        DestroyTabButtons();
        UnloadContent();
        DropAllContents();
        _tabDropdown.Live?.Clear();
        ResetScrollViewContent();
    }

    /// <summary>The other windows for developers offer their buttons while this one is open.</summary>
    void Show(bool isShown)
    {
        AdvertisementConsole.SetToggleButtonVisibility(isShown);
        _displayParent.Live?.Owner.Active = isShown;
        _mainTouchBlocker.Live?.Owner.Active = isShown;
    }

    protected override void OnDestroyed()
    {
        // Covers a window that is destroyed while open, without Deactivate; after a Deactivate it
        // simply runs once more.
        SaveAllContents();
        DestroyTabButtons();
    }

    // ---- lock ----

    [Callable]
    void OnLockedButtonFired()
    {
        s_isLocked = true;
        _canvasGroup.Live?.Opacity = LockedOpacity;
        DisableTouches();
    }

    void DisableTouches()
    {
        TakeTouches(false);
        ToggleTouchBlocker(false);
    }

    void ResetLockState()
    {
        s_isLocked = false;
        _canvasGroup.Live?.Opacity = 1;
        TakeTouches(true);
        ToggleTouchBlocker(true);
    }

    void TakeTouches(bool takes)
    {
        _canvasGroup.Live?.Interactable = takes;
        _canvasGroup.Live?.BlocksRays = takes;
    }

    void ToggleTouchBlocker(bool isOn)
    {
        if (_mainTouchBlocker == null)
            return;
        _mainTouchBlocker.Enabled = isOn;
        _mainTouchBlocker.IsBlocking = isOn;
    }

    // ---- place on the screen ----

    protected override void OnFrame()
    {
        var safeArea = Window.SafeArea ?? new Area(0, 0, Window.Width, Window.Height);
        // The remembered area starts at its default, so the first real area differs and is
        // applied; later frames cost only this comparison.
        if (!safeArea.Equals(_lastSafeArea))
            ApplySafeArea(safeArea);
    }

    void ApplySafeArea(Area safeArea)
    {
        // Remembered before the check for a parent, so a missing one is not tried again until the
        // area changes.
        _lastSafeArea = safeArea;
        if (_displayParent == null)
            return;
        // Anchors are shares of the screen. On 1000 x 2000, an area at (0, 100) of size (1000,
        // 1800) gives (0, 0.05) and (1, 0.95).
        var screen = new Vector2(Window.Width, Window.Height);
        _displayParent.AnchorMin = safeArea.Position / screen;
        _displayParent.AnchorMax = (safeArea.Position + safeArea.Size) / screen;
    }

    // ---- frame rate ----

    public void ToggleFPSDisplay(bool isOn) => _fpsDisplay.Live?.Owner.Active = isOn;

    public void ToggleFPSDisplayBackground(bool isOn) => _fpsDisplay.Live?.FPSBackground.Live?.Enabled = isOn;

    public bool GetFPSDisplayState() => _fpsDisplay is { IsDestroyed: false } display && display.Owner.Active;

    /// <summary>
    /// Looks only at the background's own switch: it can be true while the display itself is
    /// hidden.
    /// </summary>
    public bool GetFPSDisplayBackgroundState() =>
        _fpsDisplay is { IsDestroyed: false, FPSBackground: { IsDestroyed: false, Enabled: true } };
}
