namespace Corvel.Patterns.Observer;

public interface ISubject
{
    void RegisterObserver(IObserver observer);
    void NotifyObservers(object? argument);
    void UnregisterObserver(IObserver observer);
}

/// <summary>A component that others observe.</summary>
public class Subject : Component, ISubject
{
    BaseSubject? _baseSubject;

    BaseSubject Own => _baseSubject ??= new BaseSubject(this);

    public virtual void RegisterObserver(IObserver observer) => Own.RegisterObserver(observer);

    public virtual void UnregisterObserver(IObserver observer) => Own.UnregisterObserver(observer);

    protected override void OnDestroyed() => _baseSubject = null;

    public virtual void NotifyObservers(object? argument) => Own.NotifyObservers(argument);

    /// <summary>For states and events. Tells them without garbage, so also in each frame.</summary>
    public void NotifyObservers<T>(T state)
        where T : struct, Enum => NotifyObservers(Boxed<T>.Of(state));
}
