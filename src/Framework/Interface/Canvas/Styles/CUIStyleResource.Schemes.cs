/*
 * Derives the colour sets of a style from its few base colours, once for touch and once for a
 * remote control. Both methods overwrite the text colour, fill the control colours through Set and
 * end in Finish, so colours edited by hand in those places are lost.
 */
using Corvel.Colors;
using Corvel.Extensions;

namespace Corvel.UI;

/// <summary>Whole schemes from the primary, the neutral and the disabled colour, for authors.</summary>
public partial class CUIStyleResource
{
    /// <summary>Colours for fingers: what is pressed changes.</summary>
    public void GenerateColorSchemeFromPrimaryColor()
    {
        // Must precede the copy into t below, which feeds the button and toggle texts.
        _textColor = _neutralColor.Invert();
        Color p = _primaryColor;
        Color n = _neutralColor;
        Color d = _disabledColor;
        Color t = _textColor;
        Color light = p.Lighten(0.25f);
        Set(_buttonColors, n, n, Color.Lerp(n, Color.Black, 0.1f), d);
        Set(_buttonTextColors, t, light, p, Color.Lerp(t, d, 0.5f));
        Set(_toggleButtonColors, n, n, Color.Lerp(n, p, 0.5f), d);
        // Mirrors the button texts: primary at rest and the text colour when pressed, because the
        // pressed background moves halfway to the primary.
        Set(_toggleButtonTextColors, p, light, t, Color.Lerp(p, d, 0.5f));
        Color active = ToggleSwitchActiveColor;
        Color dark = active.Darken(0.5f);
        Set(_toggleSwitchColors, active, dark, dark, ToggleSwitchInactiveColor);
        Finish(p);
    }

    /// <summary>For a remote control: what is selected stands out from afar.</summary>
    public void InitializeAppleTvColors()
    {
        _textColor = _neutralColor.Invert();
        Color p = _primaryColor;
        Color n = _neutralColor;
        Color d = _disabledColor;
        // A quarter of the pressed darkening: with a factor of 0.5, highlighted darkens by 0.125
        // and pressed by 0.5.
        Color highlighted = p.Darken(0.25f * DarkeningFactor);
        Color pressed = p.Darken(DarkeningFactor);
        Set(_buttonColors, n, highlighted, pressed, d);
        Set(_buttonTextColors, _textColor, p, n, d);
        Set(_toggleButtonColors, n, highlighted, pressed, d);
        Set(_toggleButtonTextColors, Color.Black, n, n, d);
        Color active = ToggleSwitchActiveColor;
        Color inactive = ToggleSwitchInactiveColor;
        Set(_toggleSwitchColors, active, inactive.Darken(0.5f), active.Darken(0.5f), inactive);
        Finish(p);
    }

    /// <summary>
    /// Writes into the object it is given rather than replacing it. Members other than these four
    /// keep their values.
    /// </summary>
    static void Set(ControlColours colors, Color normal, Color highlighted, Color pressed, Color disabled)
    {
        colors.Normal = normal;
        colors.Highlighted = highlighted;
        colors.Pressed = pressed;
        colors.Disabled = disabled;
    }

    void Finish(Color primary)
    {
        _grayscaleColors = new GrayscaleColorBlock(primary, Color.White, primary.Darken(DarkeningFactor));
        _backgroundColor = _primaryColor;
    }
}
