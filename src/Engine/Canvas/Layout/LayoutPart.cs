namespace Corvel.Engine;

/// <summary>Sizes or places rectangles in a layout.</summary>
[Needs(typeof(WidgetRect))]
public abstract class LayoutPart : Component
{
    public WidgetRect Rect => (WidgetRect)Transform;

    internal virtual void Measure(int axis) { }

    internal virtual void Place(int axis) { }

    protected internal override void OnEnabled() => Layout.Mark(Rect);

    protected internal override void OnChildrenChanged() => Layout.Mark(Rect);
}

/// <summary>Sizes that stand in place of what the graphics ask for; -1 leaves it to them.</summary>
public class LayoutSize : Component, ISized
{
    public Vector2 Smallest = new(-1, -1);
    public Vector2 Preferred = new(-1, -1);
    public Vector2 Flexible = new(-1, -1);

    /// <summary>Groups leave it out.</summary>
    public bool IsIgnored;

    float ISized.Smallest(int axis) => axis == 0 ? Smallest.X : Smallest.Y;

    float ISized.Preferred(int axis) => axis == 0 ? Preferred.X : Preferred.Y;

    float ISized.Flexible(int axis) => axis == 0 ? Flexible.X : Flexible.Y;
}

public enum Fit
{
    Free,
    Smallest,
    Preferred,
}

/// <summary>Its rectangle is as large as its content asks.</summary>
public sealed class ContentFitter : LayoutPart
{
    public Fit Across;
    public Fit Down;

    internal override void Place(int axis)
    {
        var fit = axis == 0 ? Across : Down;
        if (fit != Fit.Free)
            Rect.SetSize(axis, fit == Fit.Smallest ? Layout.Smallest(Rect, axis) : Layout.Preferred(Rect, axis));
    }
}

public enum AspectRule
{
    None,
    WidthSetsHeight,
    HeightSetsWidth,
    InsideParent,
    AroundParent,
}

/// <summary>Its rectangle keeps a ratio of width to height.</summary>
public sealed class AspectFitter : LayoutPart
{
    public AspectRule Rule;
    public float Ratio = 1;

    internal override void Place(int axis)
    {
        if (axis == 0 || Ratio <= 0)
            return;
        if (Rule == AspectRule.WidthSetsHeight)
            Rect.SetSize(1, Rect.Size.X / Ratio);
        else if (Rule == AspectRule.HeightSetsWidth)
            Rect.SetSize(0, Rect.Size.Y * Ratio);
        else if (Rule != AspectRule.None && Rect.Parent is WidgetRect parent)
        {
            bool byWidth = parent.Size.X / Ratio <= parent.Size.Y == (Rule == AspectRule.InsideParent);
            float width = byWidth ? parent.Size.X : parent.Size.Y * Ratio;
            Rect.SetSize(0, width);
            Rect.SetSize(1, width / Ratio);
        }
    }
}
