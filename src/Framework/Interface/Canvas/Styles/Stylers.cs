/*
 * Three components that carry a CUIStyleResource over to what is on screen: buttons, single
 * graphics and text fields. Each works only when its Style is set and keeps no reference to the
 * style, so a later change to the style needs another assignment. Missing targets and null styles
 * are passed over.
 */
using Corvel.Extensions;

namespace Corvel.UI;

/// <summary>Gives a button the colours of the screen's style.</summary>
public class ButtonStyler : Component, ICUIStylable<CUIStyleResource?>
{
    [Authored(Find = FindIn.Self)]
    CUIButton? _button;

    [Authored]
    bool _isBackgroundStyled = true;

    [Authored]
    bool _isForegroundStyled = true;

    public CUIStyleResource? Style
    {
        set
        {
            // Leaving early keeps the colours that the button already has.
            if (_button == null || value == null || !_button.ActiveStyleMask.ShouldStyleBackground())
                return;
            if (_isBackgroundStyled)
                _button.BackgroundColors = value.ButtonColors;
            if (_isForegroundStyled)
                _button.ForegroundColors = value.ButtonTextColors;
        }
    }
}

/// <summary>
/// The author picks the kind of colour, and GetColor finds it in the style each time one is set.
/// </summary>
public class GraphicColorStyler : Component, ICUIStylable<CUIStyleResource?>
{
    public enum ColorType
    {
        Default,
        Neutral,
        NeutralInverted,
        Primary,
        PrimaryInverted,
        Text,
        TextInverted,
    }

    [Authored]
    WidgetGraphic? _target;

    [Authored]
    ColorType _colorType;

    public CUIStyleResource? Style
    {
        set
        {
            if (value != null && _target != null)
                _target.Color = GetColor(value, _colorType);
        }
    }

    /// <summary>
    /// A new kind needs its own arm here; without one it falls to the text colour, as Default and
    /// Text do.
    /// </summary>
    public static Color32 GetColor(CUIStyleResource style, ColorType colorType) =>
        colorType switch
        {
            ColorType.Neutral => style.NeutralColor,
            ColorType.NeutralInverted => style.NeutralColor.Invert(),
            ColorType.Primary => style.PrimaryColor,
            ColorType.PrimaryInverted => style.PrimaryColor.Invert(),
            ColorType.TextInverted => style.TextColor.Invert(),
            _ => style.TextColor,
        };
}

/// <summary>
/// Uses the neutral colour behind the text, not the style's BackgroundColor. Generated schemes make
/// the text colour its inverse, which keeps the two apart.
/// </summary>
public class TextFieldStyler : Component, ICUIStylable<CUIStyleResource?>
{
    [Authored]
    CUIImage? _background;

    [Authored]
    CUIText? _text;

    public CUIStyleResource? Style
    {
        set
        {
            if (value == null)
                return;
            // Background and text are handled apart: where Live gives null, only that assignment
            // is skipped.
            _background.Live?.Color = value.NeutralColor;
            _text.Live?.Color = value.TextColor;
        }
    }
}
