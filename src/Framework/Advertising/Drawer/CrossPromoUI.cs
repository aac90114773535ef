/*
 * Slides the promotion drawer's panels in and out and switches its tabs, close buttons and touch
 * blocker, telling of each change by events. OnStart hooks the buttons and the main panel's end of
 * animation; taps are only passed on as events, while Show, Hide and SetVisible carry out a
 * change. Show and Hide go by the main panel's own hidden flag, but UpdateTrayButton and
 * SetCloseButtonVisible read state and location from the present drawer, so they reflect whatever
 * it holds at the moment of the call. A slide that ends hidden comes back through OnPanelMoved,
 * which finishes the closing.
 */
using System.Globalization;
using Corvel.Audio;
using Corvel.UI.Components;

namespace Corvel.CorvelNetwork;

/// <summary>The drawer as it is seen: slides in and out, with a tab on its inner edge. It does what its controller decides.</summary>
public sealed partial class CrossPromoUI : Component
{
    public enum eScreenPosition
    {
        BOTTOM,
        TOP,
    }

    const string SoundIn = "Audio/SFX/CRV_CP_TrayIN";
    const string SoundOut = "Audio/SFX/CRV_CP_TrayOUT";

    /// <summary>
    /// Made at the first opening and kept for later ones. It runs in spans of one second until Hide
    /// stops it.
    /// </summary>
    AutoTimer? _inViewTimer;
    /// <summary>
    /// Adds up over successive openings: neither Show nor Hide sets it back to zero.
    /// </summary>
    float _totalOpenTime;

    public event Action? TrayOpened;
    public event Action? TrayClosed;
    public event Action? TrayButtonFired;
    public event Action? HideButtonFired;

    /// <summary>Tell whether it happened at once.</summary>
    public event Action<bool>? Visible;
    public event Action<bool>? Invisible;
    public event Action<float>? TrayScaleChange;

    /// <summary>The game may want the whole drawer out of sight, open or closed.</summary>
    public bool IsVisible { get; private set; } = true;
    public bool IsTrayOpen { get; private set; }

    static CrossPromoDrawer? Drawer => CrossPromoDrawer.Present;

    protected override void OnStart()
    {
        // The event is static and would go on calling this component after its end, so OnDestroyed
        // has to take the handler off again.
        CrossPromoDrawer.ConfigurationUpdated += OnConfigurationUpdated;
        SetActive(m_HideOffscreenAnchor, false);
        SetActive(m_HideButtonAnchor, false);
        Wire(true);
        RememberSizes();
        if (CrossPromoDrawer.IsReady && Drawer?.Configuration is { } configuration)
            OnConfigurationUpdated(configuration); // it may come while the drawer is made
        Colour();
    }

    protected override void OnDestroyed()
    {
        CrossPromoDrawer.ConfigurationUpdated -= OnConfigurationUpdated;
        Wire(false);
        ListenToDisplay(false);
        _inViewTimer?.Dispose();
        _inViewTimer = null;
    }

    void Wire(bool isWired)
    {
        foreach (var tab in (UIButton?[])[m_TopShowTrayButton, m_TopHideTrayButton, m_BottomShowTrayButton, m_BottomHideTrayButton])
            Wire(tab, FireTrayButton, isWired);
        foreach (var cross in (UIButton?[])[m_HideButtonTop, m_HideButtonBottom])
            Wire(cross, FireHideButton, isWired);
        m_Panel.Live?.PanelAnimationComplete -= OnPanelMoved;
        if (isWired)
            m_Panel.Live?.PanelAnimationComplete += OnPanelMoved;
    }

    static void Wire(UIButton? button, UIButtonResponse response, bool isWired)
    {
        if (button == null)
            return;
        // Taking an absent handler off does nothing, so removing first is harmless and keeps a
        // repeated call with true from leaving two handlers, which would fire one tap twice.
        button.ButtonFiredResponse -= response;
        if (isWired)
            button.ButtonFiredResponse += response;
    }

    void FireTrayButton() => TrayButtonFired?.Invoke();

    void FireHideButton() => HideButtonFired?.Invoke();

    /// <summary>
    /// When `Live` yields null the assignment is skipped, so callers may pass holders that are not
    /// set.
    /// </summary>
    static void SetActive(Transform? holder, bool isActive) => holder.Live?.Owner.Active = isActive;

    // ---- in sight ----

    public void SetVisible(bool visible, bool instant)
    {
        // Has to change first: SetCloseButtonVisible below reads it and would keep the cross off
        // with the old value.
        IsVisible = visible;
        SetActive(m_TouchBlocker, visible);
        if (!visible)
        {
            // Only holders are switched off. The panels and IsTrayOpen stay as they are, so an
            // instant return can bring back an open drawer without a slide.
            SetActive(m_HideButtonAnchor, false);
            SetActive(m_HideOffscreenAnchor, false);
            SetActive(m_TrayButtonParent.Live?.Transform, false);
            Invisible?.Invoke(instant);
            return;
        }
        // An instant return switches the holders on again. Otherwise the panels are put into their
        // hidden position, from which a later Show can slide them in.
        if (instant)
        {
            if (Drawer?.CurrentState == CrossPromoController.eState.SHOW)
            {
                SetCloseButtonVisible(true);
                SetActive(m_HideOffscreenAnchor, true);
            }
            SetActive(m_TrayButtonParent.Live?.Transform, true);
        }
        else
            foreach (var panel in Panels)
                panel.Live?.HideImmediate(true);
        Visible?.Invoke(instant);
    }

    // ---- open and closed ----

    public void Show()
    {
        // Goes on only from a hidden main panel, so a second call while it is open raises no
        // second TrayOpened and plays no second sound.
        if (m_Panel is not { IsDestroyed: false, IsHidden: true })
            return;
        // Set before the event, so that listeners of TrayOpened already read true.
        IsTrayOpen = true;
        TrayOpened?.Invoke();
        DrawerUserActivity.OpenCNDrawer();
        DrawerUserActivity.AddTelemetry(DrawerUserActivity.DrawerDisplayed, "true");
        if (Drawer?.Configuration is { } configuration)
            UpdateAdvertisementText(configuration);
        SetCloseButtonVisible(true);
        UpdateTrayButton();
        if (IsVisible)
        {
            SetActive(m_HideOffscreenAnchor, true);
            SetActive(m_TrayButtonParent.Live?.Transform, true);
            SetActive(m_TouchBlocker, true);
        }
        AudioManager.Instance?.PlaySFX(SoundIn);
        foreach (var panel in Panels)
            panel.Live?.Show(true);
        StartInViewTimer();
    }

    /// <summary>
    /// The main panel always goes; the flags decide about the tab. Hide(false, false, true) on an
    /// open drawer slides the main panel out, brings the tab panels in and swaps the tab when the
    /// slide ends. Hide(true, true, false) removes it all at once and lifts the touch blocker.
    /// </summary>
    public void Hide(bool hideImmediately, bool hideTrayButton, bool trayHasContent)
    {
        // Taken before anything moves, because the choice between a slide and a mere change of tab
        // depends on it further down.
        bool wasOpen = m_Panel is { IsDestroyed: false, IsHidden: false };
        // Listeners of TrayClosed still read IsTrayOpen as true; it changes just after.
        if (wasOpen)
            TrayClosed?.Invoke();
        IsTrayOpen = false;
        _inViewTimer?.Stop();
        if (hideImmediately)
        {
            SetActive(m_HideOffscreenAnchor, false);
            UpdateTrayButton();
            m_Panel.Live?.HideImmediate(true);
        }
        else
        {
            AudioManager.Instance?.PlaySFX(SoundOut); // also when only its tab moves
            if (wasOpen)
                m_Panel!.Hide(true);
            else if (!hideTrayButton)
                UpdateTrayButton(); // nothing slides whose end would do it
        }
        if (hideTrayButton)
            HideTrayButtons(hideImmediately);
        else if (trayHasContent)
        {
            if (IsVisible)
                SetActive(m_TrayButtonParent.Live?.Transform, true);
            m_TopPanel.Live?.Show(true);
            m_BottomPanel.Live?.Show(true);
        }
    }

    void HideTrayButtons(bool immediately)
    {
        if (immediately)
            SetActive(m_TouchBlocker, false);
        foreach (var panel in (UIPanel?[])[m_TopPanel, m_BottomPanel])
            if (immediately)
                panel.Live?.HideImmediate(true);
            else
                panel.Live?.Hide(true);
    }

    void OnPanelMoved(bool isHidden)
    {
        // Both directions end here, but an opening needs nothing more: Show has set tab and
        // anchors beforehand.
        if (!isHidden)
            return;
        UpdateTrayButton();
        SetActive(m_HideOffscreenAnchor, false);
        SetActive(m_HideButtonAnchor, false);
    }

    // ---- buttons ----

    /// <summary>The tab sits on the inner edge: on top of a drawer at the bottom.</summary>
    public void UpdateTrayButton()
    {
        var state = Drawer?.CurrentState;
        bool isOpen = state == CrossPromoController.eState.SHOW;
        // Without a drawer, with an inactive one, or in either state without a tray button, all
        // four holders below go off.
        bool hasTab =
            Drawer is { IsActive: true }
            && state
                is not (
                    CrossPromoController.eState.HIDE_WITHOUT_TRAY_BUTTON
                    or CrossPromoController.eState.HIDE_IMMEDIATE_WITHOUT_TRAY_BUTTON
                );
        bool isAtBottom = _screenPosition == eScreenPosition.BOTTOM;
        // At most one holder is on. "Show" in its name goes with an open drawer: SHOW at BOTTOM
        // lights m_TopShowTrayButtonParent, and a closed drawer at TOP lights
        // m_BottomHideTrayButtonParent.
        SetActive(m_TopShowTrayButtonParent, hasTab && isAtBottom && isOpen);
        SetActive(m_TopHideTrayButtonParent, hasTab && isAtBottom && !isOpen);
        SetActive(m_BottomShowTrayButtonParent, hasTab && !isAtBottom && isOpen);
        SetActive(m_BottomHideTrayButtonParent, hasTab && !isAtBottom && !isOpen);
    }

    public void SetCloseButtonVisible(bool visible)
    {
        // Asking is not enough: the drawer must be in sight and its current location must allow
        // closing. No drawer or no location counts as a no.
        SetActive(m_HideButtonAnchor, visible && IsVisible && Drawer?.CurrentLocation is { AllowTrayToClose: true });
        bool isAtBottom = _screenPosition == eScreenPosition.BOTTOM;
        // The side is chosen even when the cross stays hidden, since the anchor above decides
        // whether either is seen.
        SetActive(m_HideButtonTop.Live?.Transform.Parent, isAtBottom);
        SetActive(m_HideButtonBottom.Live?.Transform.Parent, !isAtBottom);
    }

    // ---- how long it is open ----

    void StartInViewTimer()
    {
        if (_inViewTimer is null)
        {
            _inViewTimer = new AutoTimer(1);
            _inViewTimer.Completed += OnSecondInView;
        }
        _inViewTimer.Start();
    }

    void OnSecondInView(Corvel.Timing.ITimer timer)
    {
        _totalOpenTime += timer.TimeElapsed;
        // The cast cuts the fraction off, so 2.9 seconds are sent as 2.
        DrawerUserActivity.AddTelemetry(DrawerUserActivity.Duration, ((int)_totalOpenTime).ToString(CultureInfo.InvariantCulture));
        // Started again for the next second; the chain breaks when Hide stops the timer.
        _inViewTimer!.Start();
    }
}
