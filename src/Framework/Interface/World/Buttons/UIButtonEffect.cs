/*
 * Ties an effect to the UIButton found beside it: OnWake subscribes to the button's four events
 * and OnDestroyed takes the same handlers off again. Without a button both leave early and the
 * effect stays idle.
 */
namespace Corvel.UI.Components.UIButtonEffects;

/// <summary>Does something to an object while the button beside it is pressed.</summary>
public abstract class UIButtonEffect : Component
{
    public SceneObject? GameObjectToEffect;
    UIButton? _button;

    protected override void OnWake()
    {
        // An authored target wins; otherwise the effect works on its own object.
        if (GameObjectToEffect == null)
            GameObjectToEffect = Owner;
        _button = Get<UIButton>();
        if (_button is null)
            return;
        _button.ButtonCancelResponse += OnButtonCancel;
        _button.ButtonDownResponse += OnButtonDown;
        _button.ButtonFiredResponse += OnButtonFire;
        // Up runs the same handler as cancel, so a subclass has to undo its effect in
        // OnButtonCancel.
        _button.ButtonUpResponse += OnButtonCancel;
    }

    protected override void OnDestroyed()
    {
        if (_button is null)
            return;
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
