namespace Corvel;

/// <summary>One place; an outline shows where it is. Takes nothing while that is hidden.</summary>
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
            _hintOutline.Live?.Owner.Active = false;
    }

    public void DrawAs(string sprite) => _hintOutline.Live?.SwitchSprite(sprite);

    void Outline(bool visible)
    {
        if (visible == _isShown)
            return;
        _isShown = visible;
        if (_hintOutline is not { IsDestroyed: false } outline)
            return;
        Tweens.Kill(outline.Owner, true);
        if (visible)
        {
            (outline.Owner.Active, outline.Alpha) = (true, 1);
            Moves.Appear(outline.Owner);
        }
        else
            Tweens.Value(1f, 0f, FadeTime, alpha => outline.Alpha = alpha, outline.Owner).Done(() => outline.Owner.Active = false);
    }

    public void ShowHint()
    {
        Outline(true);
        _collider.Live?.Enabled = true;
    }

    public void HideHint()
    {
        Outline(false);
        _collider.Live?.Enabled = false;
    }
}
