/*
 * Paints one graphic with a colour chosen by its author from the style. The Style setter asks
 * GetColor for it and does nothing if the style or the target is missing.
 */
using Corvel.Extensions;

namespace Corvel.UI;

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
    /// Default, Text and undefined values share the last arm and give the text colour. The inverted
    /// kinds are computed at each call, so they follow the style's base colours.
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
