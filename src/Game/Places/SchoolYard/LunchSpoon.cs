namespace Corvel.QZB;

/// <summary>Stands in the soup, and goes to and fro while one eats it.</summary>
public class LunchSpoon : Observer
{
    const float WayTime = 0.28f;

    [Authored]
    LunchboxDrinkingItem? _soup;

    /// <summary>From the soup to the mouth, where it lies flatter.</summary>
    [Authored]
    Vector3 _way;

    [Authored]
    float _turn;

    Vector3 _inSoup;
    float _angle;

    protected override void OnStart()
    {
        (_inSoup, _angle) = (Transform.LocalPosition, Transform.LocalAngle);
        _soup.Live?.RegisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!Tweens.IsTweening(Transform))
            Go(_inSoup + _way, _angle + _turn).Done(() => Go(_inSoup, _angle));
    }

    Tween Go(Vector3 to, float angle)
    {
        Tweens.TurnLocally(Transform, new Vector3(0, 0, angle), WayTime);
        return Tweens.MoveLocally(Transform, to, WayTime).Ease(Ease.InOutQuad);
    }
}
