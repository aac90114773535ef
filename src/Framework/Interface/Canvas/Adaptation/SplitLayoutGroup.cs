/*
 * Divides the width of a parent rectangle between an image side and a second side, and derives the
 * shared height from the image's proportions. MeasureDown recalculates the sizes and passes the
 * height to the LayoutSize. The place methods let the base row do its work and then resize both
 * sides. How many listed children are active decides whether the authored ratio applies or one
 * side takes the whole width.
 */
namespace Corvel.UI;

/// <summary>A picture that keeps its proportions, and beside it the rest. A side without anything to show leaves its room to the other.</summary>
public class SplitLayoutGroup : WidgetRow
{
    [Authored]
    WidgetImage? _image;

    [Authored]
    WidgetRect? _parentRectTransform;

    [Authored]
    WidgetRect? _leftTransform;

    [Authored]
    WidgetRect? _rightTransform;

    [Authored]
    List<WidgetRect> _leftChildren = [];

    [Authored]
    List<WidgetRect> _rightChildren = [];

    [Authored]
    float _widthRatio = 0.75f;

    [Authored]
    float _defaultInverseRatio;

    LayoutSize? _layoutElement;
    Vector2 _imageSize;
    Vector2 _remainderSize;
    float _imageAspectRatio;

    /// <summary>Height by width.</summary>
    public static float GetNativeImageInverseAspectRatio(WidgetImage? image, float defaultRatio) =>
        image?.Sprite is { Rect: { Width: > 0 } rect } ? rect.Height / rect.Width : defaultRatio;

    /// <summary>
    /// Null entries are not counted here but still belong to the list's Count, so a list with one
    /// never passes as fully active.
    /// </summary>
    public static int GetActiveChildrenCount(List<WidgetRect> children)
    {
        int active = 0;
        foreach (var child in children)
            if (child != null && child.Owner.ActiveInScene)
                active++;
        return active;
    }

    /// <summary>
    /// The proportions are read only once, so a sprite exchanged later does not alter them.
    /// </summary>
    protected override void OnWake() =>
        (_imageAspectRatio, _layoutElement) = (GetNativeImageInverseAspectRatio(_image, _defaultInverseRatio), Get<LayoutSize>());

    protected override void OnRectChanged() => RecalculateContainerSize();

    /// <summary>
    /// With a parent 410 wide, a spacing of 10, a share of 0.75 and proportions of 0.5, the left
    /// side becomes 300 by 150 and the right one 100 by 150.
    /// </summary>
    public void RecalculateContainerSize()
    {
        if (_parentRectTransform == null)
            return;
        float room = _parentRectTransform.Size.X - Spacing;
        float left = room * GetShareOfLeft();
        float height = left * _imageAspectRatio;
        _imageSize = new Vector2(left, height);
        _remainderSize = new Vector2(room - left, height);
    }

    float GetShareOfLeft()
    {
        int left = GetActiveChildrenCount(_leftChildren);
        int right = GetActiveChildrenCount(_rightChildren);
        // The authored ratio holds when everything is active, and also when both sides are partly
        // active or both are empty. In the two cases between, a count above zero means the list
        // has entries, so the divisor is not zero.
        return left == _leftChildren.Count && right == _rightChildren.Count ? _widthRatio
            : left == 0 && right > 0 ? right / (float)(_rightChildren.Count * _rightChildren.Count)
            : left > 0 && right == 0 ? left / (float)(_leftChildren.Count * _leftChildren.Count)
            : _widthRatio;
    }

    public void SetContainerPreferredHeight(float height) => _layoutElement.Live?.Preferred.Y = height;

    /// <summary>
    /// The sizes come first, because the preferred height is taken from them and should be in place
    /// before the base class measures.
    /// </summary>
    protected override void MeasureDown()
    {
        RecalculateContainerSize();
        SetContainerPreferredHeight(_imageSize.Y);
        base.MeasureDown();
    }

    protected override void PlaceAcross()
    {
        // The base class goes first, so that the sizes set here have the last word.
        base.PlaceAcross();
        UpdateTransformSizes();
    }

    protected override void PlaceDown()
    {
        base.PlaceDown();
        UpdateTransformSizes();
    }

    public void UpdateTransformSizes()
    {
        int left = GetActiveChildrenCount(_leftChildren);
        int right = GetActiveChildrenCount(_rightChildren);
        // With everything active the sizes from RecalculateContainerSize are used as they stand.
        // Otherwise they are worked out below, where a side may vanish.
        if (left == _leftChildren.Count && right == _rightChildren.Count)
        {
            Resize(_leftTransform, _imageSize);
            Resize(_rightTransform, _remainderSize);
            return;
        }
        if (_parentRectTransform == null)
            return;
        float all = _parentRectTransform.Size.X;
        float room = all - Spacing;
        float share = room * GetShareOfLeft();
        float height = share * _imageAspectRatio;
        // A side that stands alone gets the full width, spacing included, as there is no gap to
        // keep. The share then affects only the height.
        var (leftWidth, rightWidth) = (left > 0, right > 0) switch
        {
            (true, true) => (share, room - share),
            (true, false) => (all, 0),
            (false, true) => (0, all),
            _ => (0, 0),
        };
        Resize(_leftTransform, new Vector2(leftWidth, height));
        Resize(_rightTransform, new Vector2(rightWidth, height));
    }

    static void Resize(WidgetRect? part, Vector2 size)
    {
        if (part == null)
            return;
        part.SetSize(0, size.X);
        part.SetSize(1, size.Y);
    }
}
