namespace Corvel;

/// <summary>One place; an outline shows where it is.</summary>
public abstract class PlatePlace : Component
{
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
        _isShown = visible;
        _hintOutline.Live?.Owner.Active = visible;
    }

    public virtual void ShowHint() => Outline(true);

    public virtual void HideHint() => Outline(false);
}
