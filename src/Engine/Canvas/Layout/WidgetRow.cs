/*
 * Lines children up along one axis and fits each to the room on the other. Sum reports what the
 * children need, and Set later deals out the size really given. Both get the numbers from Wish, so
 * measuring and placing follow the same switches.
 */
namespace Corvel.Engine;

/// <summary>Children side by side, or one below the other.</summary>
public class WidgetRow : WidgetLayout
{
    public float Spacing;
    public bool IsVertical;

    /// <summary>The children share spare room even when they don't ask for it.</summary>
    public bool ExpandsWidth;
    public bool ExpandsHeight;

    /// <summary>When off, children keep their own size.</summary>
    public bool SetsWidth = true;
    public bool SetsHeight = true;

    bool Sets(int axis) => axis == 0 ? SetsWidth : SetsHeight;

    bool Expands(int axis) => axis == 0 ? ExpandsWidth : ExpandsHeight;

    static float Own(WidgetRect child, int axis) => axis == 0 ? child.Size.X : child.Size.Y;

    protected override void MeasureAcross() => Sum(0);

    protected override void MeasureDown() => Sum(1);

    protected override void PlaceAcross() => Set(0);

    protected override void PlaceDown() => Set(1);

    /// <summary>
    /// X is the smallest size, Y the preferred, Z the flexible share. A child that keeps its own
    /// size reports it as both smallest and preferred, so it neither shrinks nor grows.
    /// </summary>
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
        // True when the axis is the one the children follow: sizes add up along it, while the
        // largest counts across it.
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
                // With room 100, smallest 20 and preferred 60 the child gets 60, or all 100 if it
                // is flexible. In a room of 10 it still gets 20 and sticks out.
                float size = !Sets(axis) ? wish.Y : Numbers.Clamp(room, wish.X, wish.Z > 0 ? MathF.Max(room, wish.X) : wish.Y);
                Place(child, axis, start + (room - size) * AlignmentAlong(axis), size);
            }
            return;
        }
        var sum = Vector3.Zero;
        foreach (var child in Children)
            sum += Wish(child, axis);
        room -= Spacing * Math.Max(0, Children.Count - 1);
        // How far all go from smallest to preferred: sums of 100 and 200 in a room of 150 give
        // 0.5. Below 100 it stays 0 and the row overflows; equal sums would divide by 0 and take
        // 1.
        float share = sum.Y > sum.X ? Numbers.Clamp01((room - sum.X) / (sum.Y - sum.X)) : 1;
        float spare = MathF.Max(0, room - sum.Y);
        // Room beyond the preferred sizes goes by flexible share: 100 spare with shares 1 and 3
        // gives 25 and 75.
        float each = sum.Z > 0 ? spare / sum.Z : 0;
        // Nobody takes the spare room, so the row as a whole is aligned in it.
        if (sum.Z <= 0)
            start += spare * AlignmentAlong(axis);
        foreach (var child in Children)
        {
            var wish = Wish(child, axis);
            float size = wish.X + (wish.Y - wish.X) * share;
            float slot = size + wish.Z * each;
            if (Sets(axis))
                size = slot;
            // A child that keeps its own size is aligned within its slot; otherwise size and slot
            // are equal and nothing shifts.
            Place(child, axis, start + (slot - size) * AlignmentAlong(axis), size);
            start += slot + Spacing;
        }
    }
}
