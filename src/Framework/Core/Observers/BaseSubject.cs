namespace Corvel.Patterns.Observer;

/// <summary>Keeps the observers and calls them in order. The list is live: who registers during a call still hears of it.</summary>
public class BaseSubject : ISubject
{
    public ISubject Subject { get; }
    public List<IObserver> ObserverList { get; } = [];

    public BaseSubject() => Subject = this;

    public BaseSubject(ISubject subject) => Subject = subject;

    public virtual void RegisterObserver(IObserver observer)
    {
        if (!ObserverList.Contains(observer))
            ObserverList.Add(observer);
    }

    public virtual void UnregisterObserver(IObserver observer) => ObserverList.Remove(observer);

    public virtual void NotifyObservers(object? argument)
    {
        for (int i = 0; i < ObserverList.Count; i++)
            if (EngineObject.Alive(ObserverList[i]))
                ObserverList[i].OnNotify(Subject, argument);
    }
}
