/*
 * Supplies SetValueCommand with the read and write of a StatePlayer's Graph. Both throw on a null
 * receiver, while a null graph is returned as it is.
 */
using Corvel.Patterns.Commands;

namespace Corvel.Commands;

public sealed class SetRuntimeAnimatorControllerCommand(StatePlayer receiver, StateGraph value)
    : SetValueCommand<StatePlayer, StateGraph>(receiver, value)
{
    protected override StateGraph GetValue(StatePlayer receiver) => (receiver ?? throw new ArgumentNullException(nameof(receiver))).Graph!;

    protected override void SetValue(StatePlayer receiver, StateGraph value) =>
        (receiver ?? throw new ArgumentNullException(nameof(receiver))).Graph = value;
}
