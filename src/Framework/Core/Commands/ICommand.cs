/*
 * Defines a disposable action that can be run and reverted.
 */
namespace Corvel.Patterns.Commands;

public interface ICommand : IDisposable
{
    void Execute();
    void Revert();
}
