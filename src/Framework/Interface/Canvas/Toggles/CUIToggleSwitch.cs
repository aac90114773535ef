/*
 * Slides an indicator between two anchors and blends the background colour as the toggle changes.
 * PlaceIndicator jumps straight to the place of IsOn, and Animate runs a tween whose ratio goes
 * through Show, 0 being off and 1 on. Waking, enabling and an early change use the jump; once
 * _isInitialized is set, changes slide.
 */
namespace Corvel.UI;

/// <summary>A track with a knob that slides between two places.</summary>
public class CUIToggleSwitch : CUIToggle
{
    [Authored]
    CUIImage? _background;

    [Authored]
    CUIImage? _foreground;

    [Authored]
    WidgetRect? _offPositionAnchor;

    [Authored]
    WidgetRect? _onPositionAnchor;

    [Authored]
    WidgetRect? _stateIndicator;

    [Authored]
    Ease _easeType = Ease.InQuad;

    [Authored]
    float _animationDuration;

    bool _isInitialized;
    bool _wasOnInAwake;
    Color _backgroundColorActive = Color.White;
    Color _backgroundColorInactive = Color.White;

    public bool ShouldStyleBackground => ActiveStyleMask.ShouldStyleBackground();

    protected override void OnWake()
    {
        base.OnWake();
        _wasOnInAwake = IsOn;
        // A toggle group on the same object would otherwise be free to insist that one toggle
        // stays on.
        Get<WidgetToggleGroup>()?.MayAllBeOff = true;
        PlaceIndicator();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PlaceIndicator(); // it may have been switched while it was hidden
    }

    /// <summary>
    /// If the value still is what it was on waking, the next change slides. If it was changed in
    /// between, the next change jumps and sets the flag, and those after it slide.
    /// </summary>
    protected override void OnStart() => _isInitialized = IsOn == _wasOnInAwake;

    protected override void OnValueChanged(bool value)
    {
        base.OnValueChanged(value);
        if (_isInitialized)
            Animate(value);
        else
        {
            _isInitialized = true;
            PlaceIndicator();
        }
    }

    static Vector3 PlaceOf(WidgetRect? anchor) => anchor == null ? Vector3.Zero : anchor.Position;

    void PlaceIndicator()
    {
        if (_stateIndicator == null)
            return;
        _stateIndicator.Position = PlaceOf(IsOn ? _onPositionAnchor : _offPositionAnchor);
        UpdateBackgroundColor();
    }

    void Animate(bool value)
    {
        if (_stateIndicator == null)
            return;
        // The tween carries this object as its Id, so a quick second switch stops the first. The
        // new one starts from its own end of the track, not from where the knob was.
        Tweens.Kill(this);
        Tweens.Value(value ? 0 : 1, value ? 1 : 0, _animationDuration, Show, this).Ease(_easeType).InRealTime().Id(this);
    }

    void Show(float ratio)
    {
        // The ease is authored and may overshoot. At a ratio of 0.25 the knob is a quarter of the
        // way from off to on.
        ratio = Numbers.Clamp01(ratio);
        if (_background != null && ShouldStyleBackground)
            _background.Color = Color.Lerp(_backgroundColorInactive, _backgroundColorActive, ratio);
        // Both anchors are needed to move. The indicator itself was checked in Animate, the one
        // caller.
        if (_offPositionAnchor != null && _onPositionAnchor != null)
            _stateIndicator!.Position = Vector3.Lerp(PlaceOf(_offPositionAnchor), PlaceOf(_onPositionAnchor), ratio);
    }

    void UpdateBackgroundColor()
    {
        if (_background != null && ShouldStyleBackground)
            _background.Color = IsOn ? _backgroundColorActive : _backgroundColorInactive;
    }

    public override void SetStyle(CUIStyleResource? style)
    {
        base.SetStyle(style);
        // The foreground is coloured under the background's mask too, so without it nothing here
        // changes.
        if (style == null || !ShouldStyleBackground)
            return;
        _backgroundColorActive = style.ToggleSwitchColors.Normal;
        _backgroundColorInactive = style.ToggleSwitchColors.Disabled;
        _foreground.Live?.Color = style.NeutralColor;
        UpdateBackgroundColor();
    }
}
