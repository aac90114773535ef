/*
 * Sizes the cells of a WidgetGrid from the width of a parent rectangle. OnWake finds the grid,
 * OnEnabled remembers its authored cell size and spacing, OnRectChanged replaces them, and
 * OnDisabled puts them back.
 */
namespace Corvel.UI;

/// <summary>Square cells as large as a fixed number of columns allows.</summary>
[Needs(typeof(WidgetRect))]
public class GridLayoutGroupScaler : Component
{
    [Authored]
    WidgetRect? _parentRectTransform;

    WidgetGrid? _layoutGroup;
    Vector2 _initialCellSize;
    Vector2 _initialSpacing;

    protected override void OnWake() => _layoutGroup = Get<WidgetGrid>();

    protected override void OnEnabled()
    {
        if (_layoutGroup == null)
            return;
        // Taken only while still zero, so enabling again does not overwrite the remembered values.
        if (_initialCellSize.Equals(default))
            _initialCellSize = _layoutGroup.CellSize;
        if (_initialSpacing.Equals(default))
            _initialSpacing = _layoutGroup.Spacing;
    }

    protected override void OnDisabled()
    {
        if (_layoutGroup != null)
            Set(_initialCellSize, _initialSpacing);
    }

    protected override void OnRectChanged()
    {
        // At least one column is required, as the width is divided by their number.
        if (_layoutGroup is not { Columns: var columns and >= 1 } grid || _parentRectTransform == null)
            return;
        float cell = _parentRectTransform.Size.X / columns - 0.5f * columns * grid.Spacing.X;
        // Spacing shrinks and grows with the cell: a cell of 50 instead of 100 turns a spacing of
        // 10 into 5.
        Set(new Vector2(cell, cell), _initialCellSize.X > 0 ? _initialSpacing * (cell / _initialCellSize.X) : grid.Spacing);
    }

    /// <summary>
    /// Callers have to check that the grid exists.
    /// </summary>
    void Set(Vector2 cellSize, Vector2 spacing)
    {
        _layoutGroup!.CellSize = cellSize;
        _layoutGroup.Spacing = spacing;
        Layout.Mark(_layoutGroup.Rect);
    }
}
