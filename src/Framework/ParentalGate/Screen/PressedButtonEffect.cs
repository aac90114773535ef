using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>Lightens a black key while it is held.</summary>
public class PressedButtonEffect : CUIButtonEffect
{
    const float Nearly = 1e-10f;

    public Color32 HighlightedColor = new(53, 53, 53);

    [Authored]
    CUIImage? _image;

    bool _isHighlighted;

    static bool IsBlack(Color c) => c.R * c.R + c.G * c.G + c.B * c.B + (c.A - 1) * (c.A - 1) < Nearly;

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        if (_image == null || !IsBlack(_image.Color))
            return;
        _isHighlighted = true;
        _image.Color = HighlightedColor;
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        Restore();
    }

    protected override void OnButtonDeselected(ICUIButton button)
    {
        base.OnButtonDeselected(button);
        Restore();
    }

    void Restore()
    {
        if (_isHighlighted && _image != null && _image.Color == (Color)HighlightedColor) // else it has got another one meanwhile
            _image.Color = Color.Black;
        _isHighlighted = false;
    }
}
