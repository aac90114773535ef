using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>The picture on a key of the gate in front of other games.</summary>
public class ExitGateShirtGraphic : Component
{
    [Authored]
    CUIImage? _target;

    public void SetSprite(Texture texture)
    {
        _target.Live?.SetTexture(texture);
        SetAlpha(1);
    }

    public void SetAlpha(float alpha)
    {
        if (_target != null)
            _target.Color = _target.Color.WithAlpha(alpha);
    }
}
