/*
 * Colours the CUIImage on its own object from a style and switches that image on and off along
 * with itself. Waking and SetStyle both end in LoadColour; a null style is ignored and the last
 * one stays.
 */
namespace Corvel.UI;

/// <summary>An image in the background colour of the screen's style.</summary>
public class CUIBackground : Component, ICUIElement, ICUIStylable<CUIStyleResource?>
{
    [Authored]
    CUIStyleResource? _style;

    CUIImage? _image;

    public virtual CUIStyleResource? Style
    {
        get => _style;
        set => SetStyle(value);
    }

    protected override void OnWake() => LoadColour();

    protected override void OnEnabled() => _image?.Enabled = true;

    protected override void OnDisabled() => _image?.Enabled = false;

    public void SetStyle(CUIStyleResource? style)
    {
        if (style == null)
            return;
        _style = style;
        LoadColour();
    }

    void LoadColour()
    {
        // Looked up on first need, since a style may arrive before OnWake.
        _image ??= Get<CUIImage>();
        if (_image is not null && _style != null)
            _image.Color = _style.BackgroundColor;
    }
}
