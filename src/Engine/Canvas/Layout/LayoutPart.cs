/*
 * Base of what Layout calls to measure and place, one axis at a time; enabling a part or changing
 * the children queues its rectangle for a new layout.
 */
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

public enum Fit
{
    Free,
    Smallest,
    Preferred,
}

public enum AspectRule
{
    None,
    WidthSetsHeight,
    HeightSetsWidth,
    InsideParent,
    AroundParent,
}
