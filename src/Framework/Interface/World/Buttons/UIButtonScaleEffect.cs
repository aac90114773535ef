/*
 * Sets a pressed scale on down and returns to the scale found in OnWake on up, fire, cancel and
 * reset, so a resting scale changed later is not kept.
 */
namespace Corvel.UI.Components.UIButtonEffects;

public class UIButtonScaleEffect : UIButtonEffect
{
    [Authored]
    Vector3 _downScale = Vector3.One;

    [Authored]
    bool _useScaleByFactor;

    [Authored]
    float _scaleByFactor = 1;

    Vector3 _initialScale;

    protected override void OnWake()
    {
        base.OnWake();
        _initialScale = GameObjectToEffect!.Transform.LocalScale;
        // Replaces the authored _downScale: rest 2 with factor 0.5 gives 1.
        if (_useScaleByFactor)
            _downScale = _initialScale * _scaleByFactor;
    }

    public override void OnButtonDown() => GameObjectToEffect.Live?.Transform.LocalScale = _downScale;

    public override void OnButtonUp() => GameObjectToEffect.Live?.Transform.LocalScale = _initialScale;

    public override void OnButtonFire() => OnButtonUp();

    public override void OnButtonCancel() => OnButtonUp();

    public void ResetSize() => OnButtonUp();
}
