/*
 * Offers the signature for persistent listeners but refuses the work: after the null checks,
 * AddPersistentListener throws InvalidOperationException for every action and call state.
 */
namespace Corvel.Extensions;

public enum EngineEventCallState
{
    Off,
    EditorAndRuntime,
    RuntimeOnly,
}

public static class EngineEventExtensions
{
    public static void AddPersistentListener(
        this AuthoredEvent self,
        Delegate action,
        EngineEventCallState callState = EngineEventCallState.RuntimeOnly
    )
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(action);
        throw new InvalidOperationException("Persistent listeners cannot be added at runtime.");
    }
}
