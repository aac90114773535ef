namespace Corvel.Patterns.Observer;

/// <summary>Both: most screens, managers and state machines.</summary>
public abstract class SubjectObserver : Subject, IObserver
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
