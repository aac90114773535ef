namespace Corvel.QZB.Desserts;

/// <summary>The lower half drops onto the chosen plate.</summary>
public class BurgerChoosePlateStep : BurgerStep
{
    [Authored]
    Transform? _bottomBun;

    [Authored]
    float _bottomBunInitialYPosition;

    [Authored]
    float _targetYPosition;

    [Authored]
    float _bunFallDuration = 1;

    public override void OnEnd()
    {
        if (_bottomBun != null)
        {
            Tweens.Kill(_bottomBun); // a hasty child chooses again while it still falls
            _bottomBun.Position = _bottomBun.Position.WithY(_bottomBunInitialYPosition);
        }
        base.OnEnd();
        if (_bottomBun != null)
            Tweens.MoveY(_bottomBun, _targetYPosition, _bunFallDuration).Ease(Ease.OutQuad);
    }
}
