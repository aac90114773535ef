namespace Corvel.UI;

public class CUIMask : WidgetMask, ICUIElement;

public class CUIRectMask2D : WidgetMask, ICUIElement;

public class CUIScrollRect : WidgetScroll, ICUIElement;

public class CUILayoutElement : LayoutSize, ICUIElement;

public class CUISliderHandle : CUIImage;

public class CUIDropdown : WidgetDropdown, ICUIElement
{
    public string CurrentSelection => Options[Index];
}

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
