/*
 * Arranges children in rows and starts a new row when the next child no longer fits. SetLayout
 * does the wrapping for measuring and for placing alike, and LayoutRow positions one finished row
 * along one axis. MeasureDown must run before PlaceDown, because it stores the total height that
 * middle alignment needs. Wrapping depends on the width of the rectangle, so that has to be
 * settled before the height is measured.
 */
namespace Corvel.UI;

/// <summary>Children in rows that wrap like the words of a text.</summary>
public class FlowLayoutGroup : WidgetLayout
{
    [Authored]
    Vector2 _spacing;

    [Authored]
    bool _expandHorizontalSpacing;

    [Authored]
    bool _childForceExpandWidth;

    [Authored]
    bool _childForceExpandHeight;

    /// <summary>
    /// Holds the row being filled. SetLayout empties it at the start, after each row and at the
    /// end.
    /// </summary>
    readonly List<WidgetRect> _rowList = [];
    float _layoutHeight;

    public bool IsCenterAligned => AlignmentAlong(0) == 0.5f;
    public bool IsRightAligned => AlignmentAlong(0) == 1;
    public bool IsMiddleAligned => AlignmentAlong(1) == 0.5f;
    public bool IsLowerAligned => AlignmentAlong(1) == 1;

    protected override void MeasureAcross() => SetInput(0, GetMaxMinChildWidth() + PaddingAlong(0), -1, -1);

    protected override void MeasureDown()
    {
        // A dry run that places nothing and only adds up the height, paddings included.
        _layoutHeight = SetLayout(1, true);
        SetInput(1, _layoutHeight, _layoutHeight, -1);
    }

    protected override void PlaceAcross() => SetLayout(0, false);

    protected override void PlaceDown() => SetLayout(1, false);

    /// <summary>
    /// The widest of the children's smallest widths, since every child must at least fit in a row
    /// of its own.
    /// </summary>
    public float GetMaxMinChildWidth()
    {
        float most = 0;
        foreach (var child in Children)
            most = MathF.Max(most, Layout.Smallest(child, 0));
        return most;
    }

    /// <summary>The height of all rows. From below they are filled backwards, so that a row that is not full lies on top.</summary>
    public float SetLayout(int axis, bool isLayoutInput)
    {
        float width = Rect.Size.X - PaddingAlong(0);
        // Counted from the edge where filling begins, so from the bottom padding when aligned low.
        // The opposite padding is added on return.
        float y = IsLowerAligned ? Padding.W : Padding.Y;
        float rowWidth = 0;
        float rowHeight = 0;
        int count = Children.Count;
        _rowList.Clear();
        for (int i = 0; i < count; i++)
        {
            var child = Children[IsLowerAligned ? count - 1 - i : i];
            float childWidth = MathF.Min(Layout.Preferred(child, 0), width);
            // With a width of 100, a spacing of 10 and children of 40, two take 90 and a third
            // would make 140, so it wraps. The first child of a row is never wrapped, which
            // prevents empty rows.
            if (_rowList.Count > 0 && rowWidth + _spacing.X + childWidth > width)
            {
                if (!isLayoutInput)
                    LayoutRow(rowWidth, rowHeight, width, Padding.X, CalculateRowVerticalOffset(Rect.Size.Y, y, rowHeight), axis);
                _rowList.Clear();
                y += rowHeight + _spacing.Y;
                rowWidth = rowHeight = 0;
            }
            rowWidth += childWidth + (_rowList.Count > 0 ? _spacing.X : 0);
            rowHeight = MathF.Max(rowHeight, Layout.Preferred(child, 1));
            _rowList.Add(child);
        }
        // The last row has no successor to trigger its placing, so it is placed here.
        if (!isLayoutInput)
            LayoutRow(rowWidth, rowHeight, width, Padding.X, CalculateRowVerticalOffset(Rect.Size.Y, y, rowHeight), axis);
        _rowList.Clear();
        return y + rowHeight + (IsLowerAligned ? Padding.Y : Padding.W);
    }

    /// <summary>
    /// Turns the distance from the filling edge into one from the top. Aligned low, a height of
    /// 200, an offset of 10 and a row of 30 give 160. Aligned to the middle, a measured height of
    /// 120 moves all rows down by 40.
    /// </summary>
    public float CalculateRowVerticalOffset(float groupHeight, float yOffset, float rowHeight) =>
        IsLowerAligned ? groupHeight - yOffset - rowHeight
        : IsMiddleAligned ? yOffset + groupHeight / 2 - _layoutHeight / 2
        : yOffset;

    public void LayoutRow(float rowWidth, float rowHeight, float availableWidth, float xOffset, float yOffset, int axis)
    {
        int count = _rowList.Count;
        float x = xOffset;
        float spare = availableWidth - rowWidth;
        float extraWidth = 0;
        float extraGap = 0;
        // Widening the children takes precedence over widening the gaps. With 30 spare and three
        // children, each grows by 10, or else each of the two gaps by 15. Otherwise the alignment
        // shifts the whole row.
        if (_childForceExpandWidth)
            extraWidth = spare / count;
        else if (_expandHorizontalSpacing && count > 1)
            extraGap = spare / (count - 1);
        else
            x += spare * AlignmentAlong(0);
        for (int i = 0; i < count; i++)
        {
            // SetLayout collected the row backwards when aligned low, so reversing it again
            // restores the reading order.
            var child = _rowList[IsLowerAligned ? count - 1 - i : i];
            float width = MathF.Min(Layout.Preferred(child, 0) + extraWidth, availableWidth);
            float height = _childForceExpandHeight ? rowHeight : Layout.Preferred(child, 1);
            if (i > 0)
                x += extraGap;
            if (axis == 0)
                Place(child, 0, x, width);
            else
                Place(child, 1, yOffset + (rowHeight - height) * AlignmentAlong(1), height);
            x += width + _spacing.X;
        }
    }
}
