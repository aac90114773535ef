/*
 * Offers undo and redo over two stacks. Execute and ExecuteNext push onto _previous;
 * RevertPrevious moves the latest command to _next, from where ExecuteNext can run it again.
 */
namespace Corvel.Patterns.Commands;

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
        // Runs before the push, so a command that throws is not remembered as done.
        command.Execute();
        _previous.Push(command);
        // A new command starts a new line of history, so what was undone before can't be redone on
        // top of it.
        _next.Clear();
    }

    public ICommand? ExecuteNext()
    {
        // Nothing to redo is no error; the caller gets null.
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
