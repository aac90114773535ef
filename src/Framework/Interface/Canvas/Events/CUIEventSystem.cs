namespace Corvel.UI;

/// <summary>Brings fingers to the canvases. How far one may slide in a tap is set in inches.</summary>
public class CUIEventSystem : WidgetEvents
{
    [Authored]
    WidgetCanvas? _canvas;

    [Authored]
    float _thresholdInches = 0.5f;

    protected override void OnStart()
    {
        SetPhysicalDragThreshold(_canvas, _thresholdInches);
        Log.Info(Current?.Name ?? "");
    }

    public void SetPhysicalDragThreshold(WidgetCanvas? canvas, float thresholdInches)
    {
        if (canvas != null && canvas.Camera != null)
            DragThreshold = InchesToPixels(canvas.Camera.OrthographicSize, thresholdInches);
    }

    public static int InchesToPixels(float orthographicSize, float inches) =>
        (int)(orthographicSize * inches / (Window.Height / Window.DotsPerInch));

    public static void SetSelectedGameObject(SceneObject? selected)
    {
        if (Current != null)
            Selected = selected;
    }
}
