/*
 * Listens for the selection of the buttons below it and scrolls when the selected one is too far
 * off the screen. OnButtonSelected asks IsRectTransformOnScreen, and ScrollTo then slides the
 * scroller to the position from GetTarget. The buttons are gathered once in OnWake, so ones added
 * later are not heard.
 */
namespace Corvel.UI;

/// <summary>Brings a selected button into view.</summary>
public class CUIAutoScroller : Component
{
    const float ShareOfContent = 0.75f;

    [Authored]
    Ease _easeType = Ease.OutQuad;

    [Authored]
    float _animationDuration = 0.5f;

    [Authored]
    float _edgePadding = 100;

    ICUIButton[] _buttons = [];
    CUIScrollRect? _scroller;

    protected override void OnWake()
    {
        _scroller = GetInChildren<CUIScrollRect>();
        _buttons = [.. GetAllInChildren<ICUIButton>(true)];
    }

    protected override void OnEnabled()
    {
        foreach (var button in _buttons)
            button.Selected += OnButtonSelected;
    }

    protected override void OnDisabled()
    {
        foreach (var button in _buttons)
            button.Selected -= OnButtonSelected;
    }

    void OnButtonSelected(ICUIButton button)
    {
        if (button is not Component { Transform: WidgetRect rect } || GetInParents<WidgetCanvas>() is not { } canvas)
            return;
        // The padding is passed as a negative margin: with 100, a button may stick out up to 100
        // pixels and still count as visible.
        if (!IsRectTransformOnScreen(canvas, rect, -_edgePadding))
            ScrollTo(rect);
    }

    /// <summary>
    /// A positive margin asks for that much room to the screen's edge, a negative one forgives as
    /// much overhang. Both canvas and rectangle are required, and null throws.
    /// </summary>
    public static bool IsRectTransformOnScreen(WidgetCanvas? canvas, WidgetRect? rectTransform, float margin)
    {
        if (canvas == null)
            throw new ArgumentNullException(nameof(canvas));
        if (rectTransform == null)
            throw new ArgumentNullException(nameof(rectTransform));
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        Vector3 low = corners[0];
        Vector3 high = corners[2];
        // Outside overlay mode the corners are world positions and must pass through the camera
        // before they can be compared with the window's size.
        if (canvas.Mode != CanvasMode.ScreenSpaceOverlay && canvas.Camera is { } camera)
        {
            low = camera.WorldToScreen(low);
            high = camera.WorldToScreen(high);
        }
        return low.X - margin >= 0 && low.Y - margin >= 0 && high.X + margin <= Window.Width && high.Y + margin <= Window.Height;
    }

    void ScrollTo(WidgetRect button)
    {
        if (_scroller is not { } scroller)
            return;
        // Stops a slide still under way, so that two selections in a row do not pull against each
        // other.
        Tweens.Kill(this);
        Tweens
            .Value(scroller.VerticalPosition, GetTarget(button), _animationDuration, to => scroller.VerticalPosition = to, this)
            .Ease(_easeType)
            .InRealTime()
            .Id(this);
    }

    float GetTarget(WidgetRect button)
    {
        if (_scroller?.Content is not { } content)
            return 0;
        Span<Vector3> corners = stackalloc Vector3[4];
        content.GetWorldCorners(corners);
        // Measures the button's height above the content's bottom against three quarters of the
        // content. For content from 0 to 1000 and a button at 600 that is 600 / 750 = 0.8; from
        // 750 upwards it is 1.
        return Numbers.Clamp01((button.Position.Y - corners[0].Y) / ((corners[1].Y - corners[0].Y) * ShareOfContent));
    }
}
