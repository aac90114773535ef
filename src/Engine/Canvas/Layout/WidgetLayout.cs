namespace Corvel.Engine;

/// <summary>Base of all that place their children. The four steps run in this order: measure across, place across, measure down, place down.</summary>
public abstract class WidgetLayout : LayoutPart, ISized
{
    readonly List<WidgetRect> children = [];
    Vector3 across = new(-1, -1, -1);
    Vector3 down = new(-1, -1, -1);

    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Padding;
    public TextAnchor Alignment;

    /// <summary>The active children that take part, in order.</summary>
    protected IReadOnlyList<WidgetRect> Children => children;

    protected float PaddingAlong(int axis) => axis == 0 ? Padding.X + Padding.Z : Padding.Y + Padding.W;

    /// <summary>0, a half or 1: where the content stands in spare room.</summary>
    protected float AlignmentAlong(int axis) => (axis == 0 ? (int)Alignment % 3 : (int)Alignment / 3) / 2f;

    protected void SetInput(int axis, float smallest, float preferred, float flexible)
    {
        if (axis == 0)
            across = new Vector3(smallest, preferred, flexible);
        else
            down = new Vector3(smallest, preferred, flexible);
    }

    /// <summary>The position counts from the left or upper edge.</summary>
    protected void Place(WidgetRect child, int axis, float position, float size)
    {
        Vector2 min = child.AnchorMin;
        Vector2 max = child.AnchorMax;
        if (axis == 0)
        {
            child.AnchorMin = new Vector2(0, min.Y);
            child.AnchorMax = new Vector2(0, max.Y);
        }
        else
        {
            child.AnchorMin = new Vector2(min.X, 1);
            child.AnchorMax = new Vector2(max.X, 1);
        }
        child.SetSize(axis, size);
        var at = child.AnchoredPosition;
        child.AnchoredPosition =
            axis == 0 ? at with { X = position + size * child.Pivot.X } : at with { Y = -position - size * (1 - child.Pivot.Y) };
    }

    protected virtual void MeasureAcross() { }

    protected virtual void MeasureDown() { }

    protected virtual void PlaceAcross() { }

    protected virtual void PlaceDown() { }

    internal override void Measure(int axis)
    {
        children.Clear();
        foreach (var child in Owner.Children)
            if (
                child.Active
                && !child.IsDoomed
                && child.transform is WidgetRect rect
                && child.Get<LayoutSize>() is not { Enabled: true, IsIgnored: true }
            )
                children.Add(rect);
        if (axis == 0)
            MeasureAcross();
        else
            MeasureDown();
    }

    internal override void Place(int axis)
    {
        if (axis == 0)
            PlaceAcross();
        else
            PlaceDown();
    }

    float ISized.Smallest(int axis) => axis == 0 ? across.X : down.X;

    float ISized.Preferred(int axis) => axis == 0 ? across.Y : down.Y;

    float ISized.Flexible(int axis) => axis == 0 ? across.Z : down.Z;
}
