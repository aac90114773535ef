namespace Corvel.Legal;

/// <summary>On an upright screen it grows as the screen does.</summary>
public class AspectRatioHeightScaler : Component
{
    protected override void OnWake()
    {
        if (Transform is WidgetRect rect && Window.Width < Window.Height)
            rect.SizeDelta = new Vector2(0, rect.SizeDelta.Y * Window.Height / Window.Width);
    }
}
