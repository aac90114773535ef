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

    /// <summary>The active ones that take part, in order.</summary>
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

/// <summary>Children side by side, or one below the other.</summary>
public class WidgetRow : WidgetLayout
{
    public float Spacing;
    public bool IsVertical;

    /// <summary>The children share spare room even when they don't ask for it.</summary>
    public bool ExpandsWidth;
    public bool ExpandsHeight;

    /// <summary>Off: children keep their own size.</summary>
    public bool SetsWidth = true;
    public bool SetsHeight = true;

    bool Sets(int axis) => axis == 0 ? SetsWidth : SetsHeight;

    bool Expands(int axis) => axis == 0 ? ExpandsWidth : ExpandsHeight;

    static float Own(WidgetRect child, int axis) => axis == 0 ? child.Size.X : child.Size.Y;

    protected override void MeasureAcross() => Sum(0);

    protected override void MeasureDown() => Sum(1);

    protected override void PlaceAcross() => Set(0);

    protected override void PlaceDown() => Set(1);

    Vector3 Wish(WidgetRect child, int axis)
    {
        float flexible = Layout.Flexible(child, axis);
        if (Expands(axis))
            flexible = MathF.Max(1, flexible);
        if (!Sets(axis))
            return new Vector3(Own(child, axis), Own(child, axis), flexible);
        return new Vector3(Layout.Smallest(child, axis), Layout.Preferred(child, axis), flexible);
    }

    void Sum(int axis)
    {
        bool isAlong = axis == 1 == IsVertical;
        var sum = Vector3.Zero;
        foreach (var child in Children)
        {
            var wish = Wish(child, axis);
            sum = isAlong ? sum + wish : Vector3.Max(sum, wish);
        }
        float extra = PaddingAlong(axis) + (isAlong ? Spacing * Math.Max(0, Children.Count - 1) : 0);
        SetInput(axis, sum.X + extra, sum.Y + extra, sum.Z);
    }

    void Set(int axis)
    {
        float start = axis == 0 ? Padding.X : Padding.Y;
        float room = Own(Rect, axis) - PaddingAlong(axis);
        if (axis == 1 != IsVertical)
        {
            foreach (var child in Children)
            {
                var wish = Wish(child, axis);
                float size = !Sets(axis) ? wish.Y : Numbers.Clamp(room, wish.X, wish.Z > 0 ? MathF.Max(room, wish.X) : wish.Y);
                Place(child, axis, start + (room - size) * AlignmentAlong(axis), size);
            }
            return;
        }
        var sum = Vector3.Zero;
        foreach (var child in Children)
            sum += Wish(child, axis);
        room -= Spacing * Math.Max(0, Children.Count - 1);
        float share = sum.Y > sum.X ? Numbers.Clamp01((room - sum.X) / (sum.Y - sum.X)) : 1;
        float spare = MathF.Max(0, room - sum.Y);
        float each = sum.Z > 0 ? spare / sum.Z : 0;
        if (sum.Z <= 0)
            start += spare * AlignmentAlong(axis);
        foreach (var child in Children)
        {
            var wish = Wish(child, axis);
            float size = wish.X + (wish.Y - wish.X) * share;
            float slot = size + wish.Z * each;
            if (Sets(axis))
                size = slot;
            Place(child, axis, start + (slot - size) * AlignmentAlong(axis), size);
            start += slot + Spacing;
        }
    }
}

/// <summary>Children in cells of one size, row by row.</summary>
public class WidgetGrid : WidgetLayout
{
    public Vector2 CellSize = new(100, 100);
    public Vector2 Spacing;

    /// <summary>0: as many as fit.</summary>
    public int Columns;

    int ColumnsIn(float width) =>
        Columns > 0
            ? Columns
            : Math.Max(1, (int)MathF.Floor((width - PaddingAlong(0) + Spacing.X + 0.001f) / MathF.Max(1, CellSize.X + Spacing.X)));

    float Length(int axis, int count) =>
        axis == 0 ? count * (CellSize.X + Spacing.X) - Spacing.X : count * (CellSize.Y + Spacing.Y) - Spacing.Y;

    protected override void MeasureAcross()
    {
        int most = Columns > 0 ? Math.Min(Columns, Children.Count) : (int)MathF.Ceiling(MathF.Sqrt(Children.Count));
        SetInput(
            0,
            PaddingAlong(0) + MathF.Max(0, Length(0, Columns > 0 ? most : Math.Min(1, Children.Count))),
            PaddingAlong(0) + MathF.Max(0, Length(0, most)),
            -1
        );
    }

    protected override void MeasureDown()
    {
        int columns = ColumnsIn(Rect.Size.X);
        int rows = (Children.Count + columns - 1) / columns;
        float height = PaddingAlong(1) + MathF.Max(0, Length(1, rows));
        SetInput(1, height, height, -1);
    }

    protected override void PlaceAcross() { }

    /// <summary>Both axes, now that the width is known.</summary>
    protected override void PlaceDown()
    {
        int columns = ColumnsIn(Rect.Size.X);
        int rows = (Children.Count + columns - 1) / columns;
        float left = Padding.X + (Rect.Size.X - PaddingAlong(0) - Length(0, Math.Min(columns, Children.Count))) * AlignmentAlong(0);
        float top = Padding.Y + (Rect.Size.Y - PaddingAlong(1) - Length(1, rows)) * AlignmentAlong(1);
        for (int i = 0; i < Children.Count; i++)
        {
            Place(Children[i], 0, left + i % columns * (CellSize.X + Spacing.X), CellSize.X);
            Place(Children[i], 1, top + i / columns * (CellSize.Y + Spacing.Y), CellSize.Y);
        }
    }
}
