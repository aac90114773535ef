namespace Corvel;

/// <summary>Does what a scene binds to it.</summary>
public class TapToInvoke : TapTarget
{
    [Authored]
    AuthoredEvent _event = new();

    protected override bool IsListening => Enabled;

    protected override void OnEnabled() => Listen(true);

    protected override void OnDisabled() => Listen(false);

    protected override void OnTapped() => _event.Invoke();
}
