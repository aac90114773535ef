/*
 * Lets objects announce changes to others that have registered. `BaseSubject` holds the list and
 * makes the calls; `Subject` is a component that delegates to one, and `Observer` registers with
 * the subjects in its list when it starts. `SubjectObserver` joins both roles, so notifications
 * can run along a chain.
 */
namespace Corvel.Patterns.Observer;

public interface ISubject
{
    void RegisterObserver(IObserver observer);
    void NotifyObservers(object? argument);
    void UnregisterObserver(IObserver observer);
}

public interface IObserver
{
    void OnNotify(ISubject subject, object? argument);
}

/// <summary>A keyed message with values.</summary>
public readonly struct Notification(string key, params object?[] args)
{
    public string Key { get; } = key;
    /// <summary>
    /// Without values this is an empty array, but in `default(Notification)` it is null, as is the
    /// key. An array passed as the values is kept, not copied.
    /// </summary>
    public object?[] Args { get; } = args;
}

/// <summary>Keeps the observers and calls them in order. The list is live: who registers during a call still hears of it.</summary>
public class BaseSubject : ISubject
{
    /// <summary>
    /// The sender that observers see: the object itself, or the component on whose behalf it keeps
    /// the list.
    /// </summary>
    public ISubject Subject { get; }
    public List<IObserver> ObserverList { get; } = [];

    public BaseSubject() => Subject = this;

    public BaseSubject(ISubject subject) => Subject = subject;

    public virtual void RegisterObserver(IObserver observer)
    {
        // An observer is held once, so registering again does not double its calls.
        if (!ObserverList.Contains(observer))
            ObserverList.Add(observer);
    }

    public virtual void UnregisterObserver(IObserver observer) => ObserverList.Remove(observer);

    public virtual void NotifyObservers(object? argument)
    {
        // Counts by index because a `foreach` would throw as soon as an observer registers during
        // the calls. `Alive` is asked just before each call, as an earlier observer may have
        // destroyed a later one; the dead are passed over but stay in the list.
        for (int i = 0; i < ObserverList.Count; i++)
            if (EngineObject.Alive(ObserverList[i]))
                ObserverList[i].OnNotify(Subject, argument);
    }
}

/// <summary>A component that others observe.</summary>
public abstract class Subject : Component, ISubject
{
    BaseSubject? _baseSubject;

    /// <summary>
    /// Created at first use with `this` as sender, so observers are given the component and not the
    /// inner object.
    /// </summary>
    BaseSubject Own => _baseSubject ??= new BaseSubject(this);

    public virtual void RegisterObserver(IObserver observer) => Own.RegisterObserver(observer);

    public virtual void UnregisterObserver(IObserver observer) => Own.UnregisterObserver(observer);

    /// <summary>
    /// Drops all observers at once. A later notification would create a new, empty `BaseSubject`
    /// and reach nobody.
    /// </summary>
    protected override void OnDestroyed() => _baseSubject = null;

    public virtual void NotifyObservers(object? argument) => Own.NotifyObservers(argument);
}

/// <summary>A component that observes the subjects of its list.</summary>
public abstract class Observer : Component, IObserver
{
    public List<Subject> SubjectsList = [];

    protected override void OnStart() => RegisterSubjectsList();

    protected override void OnDestroyed() => SubjectsList.Clear();

    public virtual void OnNotify(ISubject subject, object? argument) { }

    public virtual void RegisterSubjectsList()
    {
        // Running this again is harmless with the registration above, which ignores duplicates.
        foreach (var subject in SubjectsList)
            subject.Live?.RegisterObserver(this);
    }
}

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
        // Without the base call the observers of this component would stay in the list.
        base.OnDestroyed();
    }
}
