namespace Corvel.UI;

public class CUIMask : WidgetMask, ICUIElement;

public class CUISliderHandle : CUIImage;

/// <summary>A picture in the greys of the screen's style.</summary>
public class CUIGrayscaleImage : CUIImage, ICUIStylable<CUIStyleResource?>
{
    public virtual CUIStyleResource? Style
    {
        set
        {
            if (value?.GrayscaleMaterial is { } material)
                Material = material;
        }
    }
}
