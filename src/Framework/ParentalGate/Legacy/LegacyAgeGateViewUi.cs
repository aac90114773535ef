/*
 * Keeps the close buttons and fixed notes of a scene-built gate. Each Show property remembers its
 * value and switches the matching object at once. Both close buttons are observed while the
 * component is enabled, and either one leads through OnNotify to CloseButtonAction.
 */
using Corvel.UI.Components;

namespace Corvel.AgeGates.Legacy.UI;

/// <summary>The rest of an older gate's screen: its close buttons and fixed notes.</summary>
public class LegacyAgeGateViewUi : Observer, IAgeGateViewUi
{
    [Authored]
    UIButton? _closeButton;

    [Authored]
    UIButton? _fullScreenCloseButton;

    [Authored]
    SceneObject? _leavingAppDisclaimerText;

    [Authored]
    SceneObject? _titleText;

    [Authored]
    SceneObject? _challengeMessage;

    /// <summary>
    /// These start as true without touching the scene; an object is first switched when its
    /// property is set.
    /// </summary>
    bool _showLeavingAppDisclaimer = true;
    bool _showCloseButton = true;
    bool _showChallengeMessage = true;
    bool _showTitle = true;
    bool _fullScreenCloseButtonEnabled = true;

    public Action? CloseButtonAction { get; set; }

    public UIButton? CloseButton
    {
        get => _closeButton;
        set => Replace(ref _closeButton, value);
    }
    public UIButton? FullScreenCloseButton
    {
        get => _fullScreenCloseButton;
        set => Replace(ref _fullScreenCloseButton, value);
    }
    public SceneObject? LeavingAppDisclaimerText
    {
        get => _leavingAppDisclaimerText;
        // Only stores the object. The remembered flag reaches it the next time
        // ShowLeavingAppDisclaimer is set.
        set => _leavingAppDisclaimerText = value;
    }

    public bool ShowLeavingAppDisclaimer
    {
        get => _showLeavingAppDisclaimer;
        // Assigns and applies in one step; the value is kept even if there is no object to switch.
        set => AgeGateViewUi.Show(_showLeavingAppDisclaimer = value, _leavingAppDisclaimerText);
    }
    public bool ShowCloseButton
    {
        get => _showCloseButton;
        set => AgeGateViewUi.Show(_showCloseButton = value, _closeButton?.Owner);
    }
    public bool ShowChallengeMessage
    {
        get => _showChallengeMessage;
        set => AgeGateViewUi.Show(_showChallengeMessage = value, _challengeMessage);
    }
    public bool ShowTitle
    {
        get => _showTitle;
        set => AgeGateViewUi.Show(_showTitle = value, _titleText);
    }
    public bool FullScreenCloseButtonEnabled
    {
        get => _fullScreenCloseButtonEnabled;
        set
        {
            _fullScreenCloseButtonEnabled = value;
            // Switches the button's ability to react, unlike ShowCloseButton, which hides the
            // whole object.
            _fullScreenCloseButton.Live?.SetEnabled(value);
        }
    }

    /// <summary>
    /// Changes a button at run time without leaving this observer on the old one.
    /// </summary>
    void Replace(ref UIButton? button, UIButton? other)
    {
        button.Live?.UnregisterObserver(this);
        button = other;
        // While disabled, the new button is only stored, and OnEnabled registers it later.
        // Registering here as well would do it twice.
        if (Enabled)
            button.Live?.RegisterObserver(this);
    }

    protected override void OnEnabled()
    {
        _closeButton.Live?.RegisterObserver(this);
        _fullScreenCloseButton.Live?.RegisterObserver(this);
    }

    protected override void OnDisabled()
    {
        _closeButton.Live?.UnregisterObserver(this);
        _fullScreenCloseButton.Live?.UnregisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        // It need not tell the two buttons apart, as both mean closing.
        if (subject is UIButton button && button.IsFired(subject, argument))
            OnCloseButtonReleased();
    }

    /// <summary>
    /// Public, so that closing can also be triggered without a button; with no action set it does
    /// nothing.
    /// </summary>
    public void OnCloseButtonReleased() => CloseButtonAction?.Invoke();
}
