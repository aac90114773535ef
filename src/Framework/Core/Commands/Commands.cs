namespace Corvel.Patterns.Commands;

public interface ICommand : IDisposable
{
    void Execute();
    void Revert();
}

public interface ICommandInvoker
{
    bool HasNext { get; }
    bool HasPrevious { get; }
    void Clear();
    void Execute(ICommand command);
    ICommand? ExecuteNext();
    ICommand? RevertPrevious();
}

/// <summary>Runs commands and remembers them to be undone and done again.</summary>
public sealed class CommandInvoker : ICommandInvoker
{
    readonly Stack<ICommand> _next = new();
    readonly Stack<ICommand> _previous = new();

    public bool HasNext => _next.Count > 0;
    public bool HasPrevious => _previous.Count > 0;

    public void Clear()
    {
        while (_next.TryPop(out var command))
            command.Dispose();
        while (_previous.TryPop(out var command))
            command.Dispose();
    }

    public void Execute(ICommand command)
    {
        ArgumentNullException.ThrowIfNull(command);
        command.Execute();
        _previous.Push(command);
        _next.Clear();
    }

    public ICommand? ExecuteNext()
    {
        if (!_next.TryPop(out var command))
            return null;
        command.Execute();
        _previous.Push(command);
        return command;
    }

    public ICommand? RevertPrevious()
    {
        if (!_previous.TryPop(out var command))
            return null;
        command.Revert();
        _next.Push(command);
        return command;
    }
}

/// <summary>Sets a value and can put back the one that it found.</summary>
public abstract class SetValueCommand<TReceiver, TValue>(TReceiver receiver, TValue value) : ICommand
{
    TValue? _nextValue = value;
    TValue? _previousValue;
    TReceiver? _receiver = receiver is null ? throw new ArgumentNullException(nameof(receiver)) : receiver;

    public virtual void Execute()
    {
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

public sealed class SetPrivateValueCommand<TReceiver, TValue>(
    TReceiver receiver,
    TValue value,
    Func<TReceiver, TValue> getter,
    Action<TReceiver, TValue> setter
) : SetValueCommand<TReceiver, TValue>(receiver, value)
{
    Func<TReceiver, TValue>? _getter = getter ?? throw new ArgumentNullException(nameof(getter));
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
        _getter = null;
        _setter = null;
    }
}
