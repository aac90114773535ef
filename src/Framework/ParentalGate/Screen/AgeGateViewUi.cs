using Corvel.Audio;
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>What a gate's view sets on its screen.</summary>
public interface IAgeGateViewUi
{
    Action? CloseButtonAction { get; set; }
    bool FullScreenCloseButtonEnabled { get; set; }
    bool ShowChallengeMessage { get; set; }
    bool ShowCloseButton { get; set; }
    bool ShowLeavingAppDisclaimer { get; set; }
    bool ShowTitle { get; set; }
}

/// <summary>All parts of the gate's screen. The challenges show those that they need.</summary>
public class AgeGateViewUi : Component, IAgeGateViewUi
{
    const float LowerEdge = 0.16f;
    const float UpperEdge = 0.84f;
    const float ShakeSeconds = 0.7f;
    const float ShakeElasticity = 0.3f;
    const int ShakeVibrato = 10;
    static readonly Vector3 s_shake = new(30, 0);

    [Authored]
    CUIButton? _closeButton;

    [Authored]
    CUIButton? _fullScreenCloseButton;

    [Authored]
    CUIButton? _exitGateBackButton;

    [Authored]
    CUIButton? _dropdownConfirmButton;

    [Authored]
    WidgetRect? _closeButtonGraphic;

    [Authored]
    WidgetRect? _background;

    [Authored]
    CUIText? _leavingAppDisclaimerText;

    [Authored]
    SceneObject? _challengeMessage;

    [Authored]
    SceneObject? _titleText;

    [Authored]
    SceneObject? _challengePromptText;

    [Authored]
    SceneObject? _userInputField;

    [Authored]
    SceneObject? _keypadNumbers;

    [Authored]
    SceneObject? _inputLayout;

    [Authored]
    SceneObject? _detailedMessage;

    [Authored]
    SceneObject? _titleLayoutElement;

    [Authored]
    SceneObject? _keypadShapes;

    [Authored]
    SceneObject? _keypadTShirt;

    [Authored]
    SceneObject? _exitGateContent;

    [Authored]
    SceneObject? _exitGateESRBLogo;

    [Authored]
    CUIImage? _topSectionBackground;

    [Authored]
    CUIImage? _appImage;

    [Authored]
    CUIImage? _titleBackground;

    [Authored]
    CUIImage? _exitGateAppImage;

    [Authored]
    CUIGrayscaleImage? _backgroundGrayscaleImage;

    [Authored]
    CUIGrayscaleImage? _keypadBackground;

    [Authored]
    ChallengePromptDebugUI? _debugPromptText;

    [Authored]
    WidgetRow? _verticalLayout;

    [Authored]
    WidgetRow? _rightTextVerticalLayout;

    [Authored]
    AgeGateKeypad? _keypad;

    [Authored]
    AgeGateLabels? _labels;

    [Authored]
    Transform? _failShakeTransform;

    [Authored]
    ExitGateTitleText? _exitGateTitleText;

    [Authored]
    SoundClip? _exitGateFailSound;

    [Authored]
    CUIDropdown? _dropdown;

    bool _showLeavingAppDisclaimer = true;
    bool _showCloseButton = true;
    bool _showChallengeMessage = true;
    bool _showTitle = true;
    bool _fullScreenCloseButtonEnabled = true;
    Tween? _failShake;

    public Action? CloseButtonAction { get; set; }

    public CUIButton? CloseButton => _closeButton;
    public WidgetRect? CloseButtonGraphic => _closeButtonGraphic;
    public CUIText? LeavingAppDisclaimerText => _leavingAppDisclaimerText;
    public SceneObject? ChallengePromptText => _challengePromptText;
    public SceneObject? UserInputField => _userInputField;
    public SceneObject? KeypadNumbers => _keypadNumbers;
    public SceneObject? KeypadShapes => _keypadShapes;
    public SceneObject? KeypadTShirt => _keypadTShirt;
    public SceneObject? ExitGateContent => _exitGateContent;
    public SceneObject? InputLayout => _inputLayout;
    public CUIImage? TopSectionBackground => _topSectionBackground;
    public CUIImage? TitleBackground => _titleBackground;
    public CUIImage? AppImage => _appImage;
    public CUIImage? ExitGateAppImage => _exitGateAppImage;
    public CUIGrayscaleImage? BackgroundGrayscaleImage => _backgroundGrayscaleImage;
    public CUIGrayscaleImage? KeypadBackground => _keypadBackground;
    public WidgetRect? Background => _background;
    public WidgetRow? VerticalLayout => _verticalLayout;
    public WidgetRow? RightTextVerticalLayout => _rightTextVerticalLayout;
    public ChallengePromptDebugUI? DebugPromptText => _debugPromptText;
    public AgeGateKeypad? Keypad => _keypad;
    public AgeGateLabels? Labels => _labels;
    public ExitGateTitleText? ExitGateTitle => _exitGateTitleText;
    public CUIDropdown? Dropdown => _dropdown;
    public CUIButton? DropdownConfirmButton => _dropdownConfirmButton;

    /// <summary>The keys that the present question uses.</summary>
    public IEnumerable<CUIButton> ActiveButtons =>
        _keypad == null ? [] : _keypad.Buttons.OfType<CUIButton>().Where(b => b != null && b.Owner.ActiveInScene);

    public static void Show(bool isShown, params ReadOnlySpan<SceneObject?> parts)
    {
        foreach (var part in parts)
            part.Live?.Active = isShown;
    }

    public bool ShowChallengeMessage
    {
        get => _showChallengeMessage;
        set => Show(_showChallengeMessage = value, _challengeMessage);
    }
    public bool ShowCloseButton
    {
        get => _showCloseButton;
        set => Show(_showCloseButton = value, _closeButton?.Owner);
    }

    /// <summary>The note's parent goes with it.</summary>
    public bool ShowLeavingAppDisclaimer
    {
        get => _showLeavingAppDisclaimer;
        set => Show(_showLeavingAppDisclaimer = value, _leavingAppDisclaimerText?.Owner.Parent);
    }
    public bool ShowTitle
    {
        get => _showTitle;
        set => Show(_showTitle = value, _titleText);
    }
    public bool ShowExitGateESRBLogo
    {
        set => Show(value, _exitGateESRBLogo);
    }

    public bool FullScreenCloseButtonEnabled
    {
        get => _fullScreenCloseButtonEnabled;
        set
        {
            _fullScreenCloseButtonEnabled = value;
            _fullScreenCloseButton.Live?.Enabled = value;
        }
    }

    protected override void OnEnabled() => EachCloseButton(button => button.Released += OnCloseButtonReleased);

    protected override void OnDisabled()
    {
        EachCloseButton(button => button.Released -= OnCloseButtonReleased);
        _failShake?.Kill();
        _failShake = null;
    }

    void EachCloseButton(Action<CUIButton> call)
    {
        foreach (var button in (CUIButton?[])[_closeButton, _exitGateBackButton, _fullScreenCloseButton])
            if (button != null)
                call(button);
    }

    void OnCloseButtonReleased(ICUIButton button) => CloseButtonAction?.Invoke();

    /// <summary>A long title in place of the short one.</summary>
    public void SetDetailedMessageActive(bool isActive)
    {
        if (_detailedMessage == null || _titleLayoutElement == null)
            return;
        Show(isActive, _detailedMessage);
        Show(!isActive, _titleLayoutElement);
    }

    public void SetInteractiveUIElementsActive(bool isActive) =>
        Show(
            isActive,
            _challengePromptText,
            _userInputField,
            _keypadNumbers,
            _keypad?.Owner,
            _keypadShapes,
            _dropdown?.Owner,
            _dropdownConfirmButton?.Owner
        );

    /// <summary>Pictures need less height than keys.</summary>
    public void LowerBackground()
    {
        if (_background == null)
            return;
        _background.AnchorMin = _background.AnchorMin with { Y = LowerEdge };
        _background.AnchorMax = _background.AnchorMax with { Y = UpperEdge };
    }

    public void DoFailFeedback()
    {
        if (_failShakeTransform != null)
        {
            _failShake?.Kill(true);
            _failShake = Tweens.PunchPosition(_failShakeTransform, s_shake, ShakeSeconds, ShakeVibrato, ShakeElasticity, false);
        }
        AudioManager.Instance?.PlaySFX(_exitGateFailSound);
    }
}
