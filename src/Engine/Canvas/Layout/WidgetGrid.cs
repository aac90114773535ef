/*
 * Puts children into equal cells and does all its placing in the height pass. MeasureAcross has to
 * guess a column count before the width is known; MeasureDown and PlaceDown count from the width
 * really given, so both reach the same rows.
 */
namespace Corvel.Engine;

/// <summary>Children in cells of one size, row by row.</summary>
public class WidgetGrid : WidgetLayout
{
    public Vector2 CellSize = new(100, 100);
    public Vector2 Spacing;

    /// <summary>How many cells stand in a row; 0 is as many as fit.</summary>
    public int Columns;

    /// <summary>
    /// The last cell needs no gap after it, hence the added spacing: a width of 320 with cells of
    /// 100 and gaps of 10 gives 330 / 110 = 3. The small addend absorbs rounding, and at least 1
    /// keeps the row count from dividing by 0.
    /// </summary>
    int ColumnsIn(float width) =>
        Columns > 0
            ? Columns
            : Math.Max(1, (int)MathF.Floor((width - PaddingAlong(0) + Spacing.X + 0.001f) / MathF.Max(1, CellSize.X + Spacing.X)));

    float Length(int axis, int count) =>
        axis == 0 ? count * (CellSize.X + Spacing.X) - Spacing.X : count * (CellSize.Y + Spacing.Y) - Spacing.Y;

    protected override void MeasureAcross()
    {
        // Without fixed columns the preferred shape is nearly square: 10 children ask for 4
        // columns, while the smallest width is a single cell.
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
        // Rounds up: 7 children in 3 columns need 3 rows.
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
            // Child 7 in 3 columns stands in column 1 of row 2, both counted from 0.
            Place(Children[i], 0, left + i % columns * (CellSize.X + Spacing.X), CellSize.X);
            Place(Children[i], 1, top + i / columns * (CellSize.Y + Spacing.Y), CellSize.Y);
        }
    }
}
