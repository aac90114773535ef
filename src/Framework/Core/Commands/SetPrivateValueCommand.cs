/*
 * Sets a value on a receiver through caller-supplied delegates, which lets it reach members that
 * only the caller can access.
 */
namespace Corvel.Patterns.Commands;

public sealed class SetPrivateValueCommand<TReceiver, TValue>(
    TReceiver receiver,
    TValue value,
    Func<TReceiver, TValue> getter,
    Action<TReceiver, TValue> setter
) : SetValueCommand<TReceiver, TValue>(receiver, value)
{
    /// <summary>
    /// Field initializers run before the base constructor, so a null receiver, getter or setter is
    /// refused before the base sees anything.
    /// </summary>
    Func<TReceiver, TValue>? _getter = receiver is null
        ? throw new ArgumentNullException(nameof(receiver))
        : getter ?? throw new ArgumentNullException(nameof(getter));
    Action<TReceiver, TValue>? _setter = setter ?? throw new ArgumentNullException(nameof(setter));

    protected override TValue GetValue(TReceiver receiver) =>
        receiver is null ? throw new ArgumentNullException(nameof(receiver)) : _getter!(receiver);

    protected override void SetValue(TReceiver receiver, TValue value)
    {
        if (receiver is null)
            throw new ArgumentNullException(nameof(receiver));
        _setter!(receiver, value);
    }

    public override void Dispose()
    {
        base.Dispose();
        // Lets go of whatever the delegates captured; GetValue and SetValue must not be called
        // after this.
        _getter = null;
        _setter = null;
    }
}
