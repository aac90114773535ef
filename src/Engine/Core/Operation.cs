namespace Corvel.Engine;

/// <summary>Work that ends in a later frame. Its completion is raised once, on the main thread, also for late listeners.</summary>
public class Operation : IWaiting
{
    Action<Operation>? completed;

    public bool IsDone { get; private set; }
    public bool Succeeded { get; private set; }
    public string? Error { get; private set; }
    public virtual float Progress
    {
        get => IsDone ? 1 : progress;
        set => progress = value;
    }
    float progress;
    bool IWaiting.KeepWaiting => !IsDone;

    /// <summary>Raised once, also for a failure, and also for those who begin to listen after the end.</summary>
    public event Action<Operation> Completed
    {
        add
        {
            if (IsDone)
                MainThread.Post(() => value(this));
            else
                completed += value;
        }
        remove => completed -= value;
    }

    public void Finish() => End(null);

    public void Fail(string error) => End(error);

    void End(string? error)
    {
        if (IsDone)
            return;
        IsDone = true;
        Succeeded = error is null;
        Error = error;
        var listeners = completed;
        completed = null;
        listeners.InvokeEach(this);
    }
}

public class Operation<T> : Operation
{
    public T? Result { get; private set; }

    public void Finish(T result)
    {
        Result = result;
        Finish();
    }
}
