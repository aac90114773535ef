namespace Corvel.QZB;

/// <summary>Folds down on its hinge and up again.</summary>
public class ApplianceDoor : Component
{
    public const float FoldTime = 0.16f;

    [Authored]
    Transform? _shut;

    [Authored]
    Transform? _open;

    /// <summary>How high above the middle of both drawings it is.</summary>
    [Authored]
    float _hinge;

    float _opened;

    /// <summary>It is open already when it comes into sight.</summary>
    public void StandOpen() => Fold(1);

    public Tween Open() => FoldTo(1);

    public Tween Close() => FoldTo(0);

    Tween FoldTo(float opened)
    {
        Tweens.Kill(this);
        AudioManager.Instance?.PlaySFX("Interface/LiftMetal");
        return Tweens.Value(_opened, opened, FoldTime, Fold, this).Ease(Ease.Linear);
    }

    /// <summary>Half way it points at the child, so that neither of its sides is seen.</summary>
    void Fold(float opened)
    {
        _opened = opened;
        Show(_shut, 1 - 2 * opened);
        Show(_open, 2 * opened - 1);
    }

    void Show(Transform? side, float height)
    {
        if (side == null)
            return;
        side.Owner.Active = height > 0;
        side.LocalScale = side.LocalScale.WithY(height);
        side.LocalPosition = side.LocalPosition.WithY(_hinge * (1 - height));
    }
}
