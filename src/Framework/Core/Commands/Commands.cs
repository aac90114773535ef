/*
 * Defines undoable commands and the invoker that runs them; Revert must undo what Execute did.
 */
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
