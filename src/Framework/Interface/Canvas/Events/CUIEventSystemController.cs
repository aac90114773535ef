namespace Corvel.UI;

/// <summary>Switches an event system by the name of its object.</summary>
public class CUIEventSystemController : Component, IInputSystemController
{
    public WidgetEvents? EventSystem;

    [Authored]
    bool _registerOnAwake = true;

    [Authored]
    bool _activeOnRegistered = true;

    protected override void OnWake()
    {
        if (_registerOnAwake)
            InputSystemHandler.RegisterSystem(this, _activeOnRegistered);
    }

    protected override void OnDestroyed() => InputSystemHandler.DeregisterSystem(this);

    public new virtual string Id => Name;

    public virtual void DisableInputSystem() => EventSystem.Live?.Enabled = false;

    public virtual void EnableInputSystem() => EventSystem.Live?.Enabled = true;
}
