namespace Corvel.QZB.Desserts;

/// <summary>The lower half waits above until a plate is chosen, and drops onto it.</summary>
public class BurgerChoosePlateStep : BurgerStep
{
    const float LiftTime = 0.4f;

    [Authored]
    Transform? _bottomBun;

    [Authored]
    float _bottomBunInitialYPosition;

    [Authored]
    float _targetYPosition;

    [Authored]
    float _bunFallDuration = 1;

    Vector3? _onPlate;

    public bool IsFalling => _bottomBun != null && Tweens.IsTweening(_bottomBun);

    public override void OnBegin()
    {
        base.OnBegin();
        _onPlate ??= _bottomBun.Live?.LocalPosition;
        Move(_bottomBunInitialYPosition, LiftTime);
    }

    public override void OnEnd()
    {
        if (_bottomBun != null)
        {
            Tweens.Kill(_bottomBun); // a hasty child chooses again while it still rises
            _bottomBun.Position = _bottomBun.Position.WithY(_bottomBunInitialYPosition);
        }
        base.OnEnd();
        if (_onPlate is { } place && _bottomBun is { IsDestroyed: false, Owner.ActiveInScene: false })
            _bottomBun.LocalPosition = place; // nobody sees it fall
        else
            Move(_targetYPosition, _bunFallDuration);
    }

    void Move(float height, float seconds)
    {
        if (_bottomBun != null)
            Tweens.MoveY(_bottomBun, height, seconds).Ease(Ease.OutQuad);
    }
}
