namespace Corvel;

/// <summary>Arrows for one way or the other.</summary>
public class DirectionalArrowHint : Component
{
    public enum ArrowDirection
    {
        Vertical,
        Horizontal,
    }

    [Authored]
    Transform? _pivot;

    [Authored]
    ArrowDirection _direction;

    [Authored]
    HintAnimation[] _arrowHints = [];

    /// <summary>The question that all of them ask in each frame.</summary>
    public void ShowWhile(Func<bool> isWanted)
    {
        foreach (var hint in _arrowHints)
            hint.ShowWhile(isWanted);
    }

    public void Show()
    {
        foreach (var hint in _arrowHints)
            hint.StartAnimation();
    }

    public void Hide()
    {
        foreach (var hint in _arrowHints)
            hint.StopAnimation();
    }

    bool PointsBack => _pivot.Live is { LocalScale: var scale } && (_direction == ArrowDirection.Horizontal ? scale.X : scale.Y) < 0;

    public void Point(bool back)
    {
        if (PointsBack != back)
            ReverseDirection();
    }

    public void ReverseDirection()
    {
        float way = PointsBack ? 1 : -1;
        _pivot.Live?.LocalScale = _direction == ArrowDirection.Horizontal ? new Vector3(way, 1, 1) : new Vector3(1, way, 1);
    }
}
