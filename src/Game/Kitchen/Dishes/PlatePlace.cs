namespace Corvel;

/// <summary>One place; an outline shows where it is.</summary>
public abstract class PlatePlace : Component
{
    const float FadeTime = 0.2f;

    [Authored]
    CorvelSprite? _hintOutline;

    [Authored]
    protected FlatBox? _collider;

    bool _isShown;

    public FlatBox? TargetCollider => _collider;

    protected override void OnWake()
    {
        if (!_isShown)
            HideHint();
    }

    void Outline(bool visible)
    {
        bool fades = _isShown && !visible;
        _isShown = visible;
        if (_hintOutline is not { IsDestroyed: false } outline)
            return;
        Tweens.Kill(outline);
        if (!fades)
            (outline.Owner.Active, outline.Alpha) = (visible, 1);
        else
            Tweens.Value(1f, 0f, FadeTime, alpha => outline.Alpha = alpha, outline).Done(() => outline.Owner.Active = false);
    }

    public virtual void ShowHint() => Outline(true);

    public virtual void HideHint() => Outline(false);
}
