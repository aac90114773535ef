namespace Corvel;

/// <summary>Does what a scene binds to it, once for each tap.</summary>
public class TapToInvoke : TapTarget
{
    [Authored]
    AuthoredEvent _event = new();

    protected override bool IsListening => IsActiveAndEnabled;

    protected override void OnDisabled() => LetGo();

    protected override void OnTapped() => _event.Invoke();
}
