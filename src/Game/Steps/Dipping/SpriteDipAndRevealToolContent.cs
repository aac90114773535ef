namespace Corvel;

/// <summary>A picture that fades.</summary>
public class SpriteDipAndRevealToolContent : Component, IDipAndRevealToolContent
{
    [Authored]
    Renderer? _spread;

    Material? _spreadMaterial;
    Color _initialColor = Color.White;

    public bool IsShown => _spread is { IsDestroyed: false, Enabled: true };

    public void InitContent()
    {
        _spreadMaterial = _spread?.OwnMaterial;
        if (_spreadMaterial is not null)
            _initialColor = _spreadMaterial.Color;
    }

    public void Dip(Bowl bowl)
    {
        _spreadMaterial?.Color = _initialColor;
        if (_spread is not { IsDestroyed: false })
            return;
        _spread.Enabled = true;
        QZB.Moves.Pop(_spread.Owner);
    }

    public void UpdateContent(float ratio)
    {
        if (_spreadMaterial is not null)
            _spreadMaterial.Color = _spreadMaterial.Color.WithAlpha(ratio);
    }

    public void Hide() => _spread.Live?.Enabled = false;
}
