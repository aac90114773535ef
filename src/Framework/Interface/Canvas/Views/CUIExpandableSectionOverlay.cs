/*
 * Keeps one colour and paints it on a list of images. A style passes its BackgroundColor through
 * SetColor, so whichever of style and colour was set last wins; a null style changes nothing.
 */
namespace Corvel.UI;

/// <summary>Images over an open section, in the background colour.</summary>
public class CUIExpandableSectionOverlay : Component, ICUIStylable<CUIStyleResource?>
{
    [Authored]
    WidgetImage?[] _images = [];

    [Authored]
    CUIStyleResource? _style;

    [Authored]
    Color _color = Color.White;

    public Color Color
    {
        get => _color;
        set => SetColor(value);
    }
    public virtual CUIStyleResource? Style
    {
        set => SetStyle(value);
    }

    public void SetStyle(CUIStyleResource? style)
    {
        if (style == null)
            return;
        _style = style;
        SetColor(style.BackgroundColor);
    }

    public void SetColor(Color color)
    {
        _color = color;
        // Empty or dead entries in the list are passed over.
        foreach (var image in _images)
            image.Live?.Color = color;
    }
}
