/*
 * Holds what a Context needs to run one step and pass on to another. The machine assigns itself,
 * calls OnBegin, then UpdateState and LateUpdateState each frame. Once IsDone is set, it asks
 * GetNextStateId and calls OnEnd before the next state begins.
 */
namespace Corvel.Patterns.States;

/// <summary>One state of a machine.</summary>
public abstract class State : SubjectObserver
{
    [NotAuthored]
    public Action<State>? OnStateBegin;

    [NotAuthored]
    public bool IsRunningState;

    Context? _currentContext;

    public virtual Context? CurrentContext
    {
        get => _currentContext;
        set => _currentContext = value;
    }
    /// <summary>
    /// Read at the start of the machine's next frame, so a state that sets it in UpdateState still
    /// gets its LateUpdateState.
    /// </summary>
    public bool IsDone { get; set; }

    [Authored]
    public virtual string StateId { get; set; } = "";

    [Authored]
    public virtual string NextStateID { get; set; } = "";

    /// <summary>Called once, when the state ends next, and then forgotten.</summary>
    public Action? OnStateDone { get; set; }

    public virtual void AssignContext(Context context) => _currentContext = context;

    public virtual void OnBegin()
    {
        // Handlers run before the flags change, so an IsDone set by one of them is cleared again.
        OnStateBegin?.Invoke(this);
        IsRunningState = true;
        IsDone = false;
    }

    public virtual void OnEnd()
    {
        IsRunningState = false;
        if (OnStateDone is not { } done)
            return;
        done();
        OnStateDone = null;
    }

    public virtual void UpdateState() { }

    public virtual void LateUpdateState() { }

    public virtual string GetNextStateId() => NextStateID;
}
