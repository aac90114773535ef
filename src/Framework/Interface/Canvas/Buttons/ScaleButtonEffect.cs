namespace Corvel.UI;

/// <summary>Smaller, or larger, while it is pressed.</summary>
public class ScaleButtonEffect : CUIButtonEffect
{
    public Transform? TransformToAffect;

    [Authored]
    Vector3 _downScale = Vector3.One;

    [Authored]
    bool _useScaleByFactor;

    [Authored]
    float _scaleByFactor = 1;

    Vector3 _initialScale = Vector3.One;

    protected override void OnWake()
    {
        base.OnWake();
        if (TransformToAffect == null)
            TransformToAffect = Transform;
        _initialScale = TransformToAffect.LocalScale;
        if (_useScaleByFactor)
            _downScale = _initialScale * _scaleByFactor;
    }

    void Scale(Vector3 scale) => TransformToAffect.Live?.LocalScale = scale;

    protected override void OnButtonDeselected(ICUIButton button)
    {
        base.OnButtonDeselected(button);
        Scale(_initialScale);
    }

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        Scale(_downScale);
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        Scale(_initialScale);
    }

    protected override void OnButtonSelected(ICUIButton button)
    {
        base.OnButtonSelected(button);
        Scale(_initialScale);
    }
}
