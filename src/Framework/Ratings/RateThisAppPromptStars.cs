/*
 * Tints a row of star images with a style's primary colour as soon as a style is set; the row
 * starts inactive and has to be activated from outside.
 */
using Corvel.UI;

namespace Corvel.Ratings;

/// <summary>A row of stars in the colour of the dialog. They only look nice.</summary>
public sealed class RateThisAppPromptStars : Component, ICUIStylable<CUIStyleResource?>
{
    [Authored]
    List<CUIImage?> _images = [];

    CUIStyleResource? _style;

    public CUIStyleResource? Style
    {
        get => _style;
        set => SetStyle(value);
    }

    protected override void OnWake() => Owner.Active = false;

    public void SetStyle(CUIStyleResource? style)
    {
        _style = style;
        // Without a style the stars keep the colour they had.
        if (style != null)
            SetColor(_images, style.PrimaryColor);
    }

    public static void SetColor(List<CUIImage?> images, Color color)
    {
        foreach (var image in images)
            image.Live?.FadeColour(color, 0);
    }
}
