/*
 * Writes a value to a receiver through a subclass's accessors and can restore the earlier one.
 * Execute comes before Revert, and Dispose last, since it drops the receiver.
 */
namespace Corvel.Patterns.Commands;

/// <summary>Sets a value and can put back the one that it found.</summary>
public abstract class SetValueCommand<TReceiver, TValue>(TReceiver receiver, TValue value) : ICommand
{
    TValue? _nextValue = value;
    TValue? _previousValue;
    TReceiver? _receiver = receiver is null ? throw new ArgumentNullException(nameof(receiver)) : receiver;

    public virtual void Execute()
    {
        // Read before the write, or Revert would only restore the new value.
        _previousValue = GetValue(_receiver!);
        SetValue(_receiver!, _nextValue!);
    }

    public virtual void Revert() => SetValue(_receiver!, _previousValue!);

    public virtual void Dispose()
    {
        _receiver = default;
        _nextValue = default;
    }

    protected abstract TValue GetValue(TReceiver receiver);
    protected abstract void SetValue(TReceiver receiver, TValue value);
}
