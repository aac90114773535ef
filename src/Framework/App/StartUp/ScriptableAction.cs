namespace Corvel.Initialization;

public interface IInvocable
{
    void Invoke();
}

/// <summary>Something to do when start-up is over.</summary>
public abstract class ScriptableAction : DataAsset, IInvocable
{
    public abstract void Invoke();
}
