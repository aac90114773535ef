/*
 * Receives what a subject announces, together with the subject that announced it.
 */
namespace Corvel.Patterns.Observer;

public interface IObserver
{
    void OnNotify(ISubject subject, object? argument);
}
