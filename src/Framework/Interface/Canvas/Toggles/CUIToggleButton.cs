/*
 * Paints the background and the text of a toggle to match its state. The pointer, selection and
 * value callbacks let CUIToggle act first and then call ApplyColors, which fades the two parts
 * that the active style mask allows. Resting is the look without a pointer: Pressed while on,
 * Normal while off. Colours come from the control or from SetStyle, and a new style is painted at
 * once.
 */
namespace Corvel.UI;

/// <summary>A switch that looks like a button: while it is on it looks pressed.</summary>
public class CUIToggleButton : CUIToggle
{
    [Authored]
    protected CUIText? _text;

    [Authored]
    ControlColours _backgroundColors = new();

    [Authored]
    ControlColours _textColors = new();

    public string Text
    {
        get => _text == null ? "" : _text.Value;
        // Without a live text the value is dropped and not kept for later.
        set { _text.Live?.SetValue(value); }
    }
    public Font? Font
    {
        get => _text.Live?.Font;
        set { _text.Live?.Font = value; }
    }
    public FontStyle FontStyle
    {
        get => _text == null ? FontStyle.Normal : _text.FontStyle;
        set { _text.Live?.SetStyle(value); }
    }

    protected override void OnWake()
    {
        base.OnWake();
        // The base has already applied the authored style here, so for the background the
        // control's own Colours replace it until the next SetStyle. The text colours from the
        // style stay.
        _backgroundColors = Colours.Copy();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Value changes are not heard while disabled, so the look is brought up to date here.
        ApplyColors(Resting);
    }

    ControlState Resting => IsOn ? ControlState.Pressed : ControlState.Normal;

    /// <summary>
    /// Background and text are judged apart: either may be missing or masked out without stopping
    /// the other. Each fades in the Seconds of its own colours, or in 0 when instant.
    /// </summary>
    void ApplyColors(ControlState state, bool instant = false)
    {
        if (Target != null && ActiveStyleMask.ShouldStyleBackground())
            Target.FadeColour(Of(_backgroundColors, state), instant ? 0 : _backgroundColors.Seconds);
        if (_text == null || !ActiveStyleMask.ShouldStyleText())
            return;
        _text.Color = Color.White;
        _text.FadeColour(Of(_textColors, state), instant ? 0 : _textColors.Seconds);
    }

    /// <summary>
    /// States other than Highlighted and Pressed get the Normal colour.
    /// </summary>
    static Color Of(ControlColours colors, ControlState state) =>
        state switch
        {
            ControlState.Highlighted => colors.Highlighted,
            ControlState.Pressed => colors.Pressed,
            _ => colors.Normal,
        };

    public override void SetStyle(CUIStyleResource? style)
    {
        base.SetStyle(style);
        // Null keeps the colours in use, though the base has stored it and settled the mask again.
        if (style == null)
            return;
        _backgroundColors = ActiveStyleMask.ShouldStyleBackground() ? style.ToggleButtonColors : new ControlColours();
        if (ActiveStyleMask.ShouldStyleText())
        {
            _textColors = style.ToggleButtonTextColors;
            _text.Live?.FadeColour(_textColors.Normal, 0);
        }
        ApplyColors(Resting);
    }

    protected override void OnState(ControlState state, bool instant)
    {
        base.OnState(state, instant);
        // While on, the state that came in is overruled, so hovering or selecting does not make
        // the button look switched off.
        ApplyColors(IsOn ? ControlState.Pressed : state);
    }

    protected override void OnValueChanged(bool value)
    {
        base.OnValueChanged(value);
        // Resting reads IsOn after the listeners have run, so a listener that switches the toggle
        // back still leaves the right colour.
        ApplyColors(Resting);
    }

    public override void OnPointerEntered(PointerEvent e)
    {
        base.OnPointerEntered(e);
        ApplyColors(IsOn ? ControlState.Pressed : ControlState.Highlighted);
    }

    public override void OnPressed(PointerEvent e)
    {
        base.OnPressed(e);
        ApplyColors(ControlState.Pressed);
    }

    public override void OnReleased(PointerEvent e)
    {
        base.OnReleased(e);
        ApplyColors(Resting);
    }

    public override void OnPointerLeft(PointerEvent e)
    {
        base.OnPointerLeft(e);
        ApplyColors(Resting);
    }

    public override void OnSelected()
    {
        base.OnSelected();
        ApplyColors(IsOn ? ControlState.Pressed : ControlState.Highlighted);
    }

    public override void OnDeselected()
    {
        base.OnDeselected();
        ApplyColors(Resting, true);
    }

    public override void OnSubmitted()
    {
        base.OnSubmitted();
        ApplyColors(ControlState.Pressed);
    }
}
