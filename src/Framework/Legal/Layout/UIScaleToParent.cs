namespace Corvel.Legal;

/// <summary>As high as what it lies in.</summary>
public class UIScaleToParent : SizeWatcher
{
    protected override void OnSizeChanged(WidgetRect rect)
    {
        if (Owner.Parent?.Transform is WidgetRect parent)
            rect.SizeDelta = rect.SizeDelta with { Y = parent.SizeDelta.Y };
    }
}
