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

    public bool IsFalling => _bottomBun != null && Tweens.IsTweening(_bottomBun);

    public override void OnBegin()
    {
        base.OnBegin();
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
        Move(_targetYPosition, _bunFallDuration);
    }

    void Move(float height, float seconds)
    {
        if (_bottomBun != null)
            Tweens.MoveY(_bottomBun, height, seconds).Ease(Ease.OutQuad);
    }
}
