/*
 * Registers itself with each listed subject when it starts. A subject added to the list later is
 * heard only after `RegisterSubjectsList` runs again.
 */
namespace Corvel.Patterns.Observer;

/// <summary>A component that observes the subjects of its list.</summary>
public class Observer : Component, IObserver
{
    public List<Subject> SubjectsList = [];

    /// <summary>
    /// An override that leaves out the base call also leaves out the registration.
    /// </summary>
    protected override void OnStart() => RegisterSubjectsList();

    protected override void OnDestroyed() => SubjectsList.Clear();

    public virtual void OnNotify(ISubject subject, object? argument) { }

    public virtual void RegisterSubjectsList()
    {
        foreach (var subject in SubjectsList)
            subject.Live?.RegisterObserver(this);
    }
}
