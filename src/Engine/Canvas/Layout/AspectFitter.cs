/*
 * Derives one side of its rectangle from the other, or both from the parent, and does so only in
 * the height pass.
 */
namespace Corvel.Engine;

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
            // With ratio 2 in a 100 by 100 parent the full width needs a height of 50, which fits:
            // InsideParent gives 100 by 50, AroundParent takes the height instead and gives 200 by
            // 100.
            bool byWidth = parent.Size.X / Ratio <= parent.Size.Y == (Rule == AspectRule.InsideParent);
            float width = byWidth ? parent.Size.X : parent.Size.Y * Ratio;
            Rect.SetSize(0, width);
            Rect.SetSize(1, width / Ratio);
        }
    }
}
