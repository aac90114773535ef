namespace Corvel.Events;

/// <summary>An asset that stands for an event: who raises it and who hears it need not know each other.</summary>
public abstract class ScriptableEvent : DataAsset
{
    [Callable]
    public abstract void Invoke();
}

public abstract class ScriptableEvent<T> : ScriptableEvent
{
    public virtual event Action<T>? Invoked;

    public override void Invoke() => Invoke(default!);

    public virtual void Invoke(T arguments) => Invoked?.Invoke(arguments);
}
