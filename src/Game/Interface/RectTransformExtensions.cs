/*
 * Copies the placement of a WidgetRect into a plain value and back, so that DynamicRectTransform
 * can keep several layouts for one rectangle. A field added to the struct must be added to both
 * GetData and ApplyData, or it is lost on the way.
 */
namespace Corvel.QZB.UI;

/// <summary>All that places a canvas rectangle in its parent.</summary>
[Authored]
public struct RectTransformData
{
    public Vector3 LocalPosition;
    /// <summary>
    /// Zero in a default value, which would shrink the rectangle to nothing when applied.
    /// </summary>
    public Vector3 LocalScale;
    public Quaternion LocalRotation;
    public Vector2 AnchorMin;
    public Vector2 AnchorMax;
    public Vector2 AnchoredPosition;
    public Vector2 Pivot;
    public Vector2 SizeDelta;
}

public static class RectTransformExtensions
{
    public static RectTransformData GetData(this WidgetRect rect) =>
        new()
        {
            LocalPosition = rect.LocalPosition,
            LocalScale = rect.LocalScale,
            LocalRotation = rect.LocalRotation,
            AnchorMin = rect.AnchorMin,
            AnchorMax = rect.AnchorMax,
            AnchoredPosition = (Vector2)rect.AnchoredPosition,
            Pivot = rect.Pivot,
            SizeDelta = rect.SizeDelta,
        };

    public static void ApplyData(this WidgetRect rect, RectTransformData data)
    {
        rect.LocalPosition = data.LocalPosition;
        rect.LocalScale = data.LocalScale;
        rect.LocalRotation = data.LocalRotation;
        rect.AnchorMin = data.AnchorMin;
        rect.AnchorMax = data.AnchorMax;
        // The saved anchored position has only X and Y, so the depth is taken from LocalPosition.
        // It is written after the anchors it is measured from.
        rect.AnchoredPosition = new Vector3(data.AnchoredPosition.X, data.AnchoredPosition.Y, data.LocalPosition.Z);
        rect.Pivot = data.Pivot;
        rect.SizeDelta = data.SizeDelta;
    }
}
