namespace Corvel.Patterns.Observer;

/// <summary>Observes others and is observed, as most screens, managers and state machines are.</summary>
public class SubjectObserver : Subject, IObserver
{
    public List<Subject> SubjectsList = [];

    protected override void OnStart() => RegisterSubjectsList();

    public virtual void OnNotify(ISubject subject, object? argument) { }

    public virtual void RegisterSubjectsList()
    {
        foreach (var subject in SubjectsList)
            subject.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        SubjectsList.Clear();
        base.OnDestroyed();
    }
}
