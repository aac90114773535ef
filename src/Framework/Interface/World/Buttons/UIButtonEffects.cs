/*
 * Scales, and if wanted shifts, an object while its button is down. The abstract base finds the
 * button and subscribes to its events; the scale effect keeps the scale at rest and the pressed
 * one, and the offset effect adds a position to them. Fire and cancel both end in OnButtonUp, so a
 * subclass that overrides down and up covers those ways too. An override of OnWake must call the
 * base first, as that sets the target object.
 */
namespace Corvel.UI.Components.UIButtonEffects;

/// <summary>Does something to an object while the button beside it is pressed.</summary>
public abstract class UIButtonEffect : Component
{
    public SceneObject? GameObjectToEffect;
    UIButton? _button;

    protected override void OnWake()
    {
        if (GameObjectToEffect == null)
            GameObjectToEffect = Owner;
        _button = Get<UIButton>();
        if (_button is null)
            return;
        _button.ButtonCancelResponse += OnButtonCancel;
        _button.ButtonDownResponse += OnButtonDown;
        _button.ButtonFiredResponse += OnButtonFire;
        // Up shares the cancel handler, so the way back to rest must work from OnButtonCancel.
        _button.ButtonUpResponse += OnButtonCancel;
    }

    protected override void OnDestroyed()
    {
        if (_button is null)
            return;
        // The pairs must match those in OnWake, or a handler would stay subscribed.
        _button.ButtonCancelResponse -= OnButtonCancel;
        _button.ButtonDownResponse -= OnButtonDown;
        _button.ButtonFiredResponse -= OnButtonFire;
        _button.ButtonUpResponse -= OnButtonCancel;
    }

    public abstract void OnButtonCancel();
    public abstract void OnButtonDown();
    public abstract void OnButtonFire();
    public abstract void OnButtonUp();
}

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
        // The base has already put the owner in for a missing target, which is why null is ruled
        // out here.
        _initialScale = GameObjectToEffect!.Transform.LocalScale;
        // The factor replaces the authored _downScale: a rest of (2, 2, 1) with factor 0.5 gives
        // (1, 1, 0.5).
        if (_useScaleByFactor)
            _downScale = _initialScale * _scaleByFactor;
    }

    public override void OnButtonDown() => GameObjectToEffect.Live?.Transform.LocalScale = _downScale;

    public override void OnButtonUp() => GameObjectToEffect.Live?.Transform.LocalScale = _initialScale;

    public override void OnButtonFire() => OnButtonUp();

    public override void OnButtonCancel() => OnButtonUp();

    public void ResetSize() => OnButtonUp();
}

public class UIButtonScaleAndOffsetEffect : UIButtonScaleEffect
{
    /// <summary>When the object's place of rest is taken: some are moved into place after they were made.</summary>
    public enum SetupTiming
    {
        Creation,
        FirstFrame,
        LateStart,
    }

    [Authored]
    Vector3 _offset;

    [Authored]
    SetupTiming _setupTiming;

    Vector3 _initialPosition;

    protected override void OnWake()
    {
        base.OnWake();
        if (_setupTiming == SetupTiming.Creation)
            Remember();
    }

    protected override void OnStart()
    {
        // FirstFrame takes the place in OnStart itself, LateStart one frame after it.
        if (_setupTiming == SetupTiming.FirstFrame)
            Remember();
        else if (_setupTiming == SetupTiming.LateStart)
            DelayCall.ByOneFrame(Remember);
    }

    void Remember()
    {
        if (GameObjectToEffect != null)
            _initialPosition = GameObjectToEffect.Transform.LocalPosition;
    }

    public override void OnButtonDown()
    {
        // Set from the remembered place, so repeated downs do not add up: rest at x 10 with offset
        // 3 gives 13 each time.
        GameObjectToEffect.Live?.Transform.LocalPosition = _initialPosition + _offset;
        base.OnButtonDown();
    }

    /// <summary>
    /// The base class's fire, cancel and reset arrive here by virtual call, so they restore the
    /// position as well as the scale.
    /// </summary>
    public override void OnButtonUp()
    {
        GameObjectToEffect.Live?.Transform.LocalPosition = _initialPosition;
        base.OnButtonUp();
    }
}
