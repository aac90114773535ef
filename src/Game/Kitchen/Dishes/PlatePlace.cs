using Corvel.QZB;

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
        bool comes = visible && !_isShown;
        _isShown = visible;
        if (_hintOutline.Live?.Owner is not { } outline)
            return;
        Tweens.Kill(outline, true);
        outline.Active = visible;
        if (comes)
            Moves.Appear(outline);
    }

    public virtual void ShowHint() => Outline(true);

    public virtual void HideHint() => Outline(false);
}
