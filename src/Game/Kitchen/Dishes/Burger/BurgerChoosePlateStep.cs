namespace Corvel.QZB.Desserts;

/// <summary>The lower half waits above until a plate is chosen, and drops onto it.</summary>
public class BurgerChoosePlateStep : BurgerStep
{
    const float LiftTime = 0.4f;
    const float OutOfSight = 500;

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
        base.OnEnd();
        if (_bottomBun is not { IsDestroyed: false } bun)
            return;
        if (_onPlate is { } place && !bun.Owner.ActiveInScene)
        {
            Tweens.Kill(bun);
            bun.LocalPosition = place; // nobody sees it fall
            return;
        }
        bun.Position = bun.Position.WithY(_bottomBunInitialYPosition);
        Move(_targetYPosition, _bunFallDuration);
    }

    /// <summary>The child goes back, and no plate is to come below it.</summary>
    public void LiftAway() => Move(OutOfSight, LiftTime, Ease.InQuad);

    void Move(float height, float seconds, Ease ease = Ease.OutQuad)
    {
        if (_bottomBun == null)
            return;
        Tweens.Kill(_bottomBun); // a hasty child comes while it still moves the other way
        Tweens.MoveY(_bottomBun, height, seconds).Ease(ease);
    }
}
