namespace Corvel.Patterns.States;

/// <summary>A state machine: runs one of its states each frame and goes on to the next when that is done.</summary>
public class Context : SubjectObserver
{
    public List<State> States = [];
    public bool ShowStateInEditor;
    public static int NextContextID;

    [NotAuthored]
    public int ContextID;

    State? _currentState;

    /// <summary>Stops every state machine at once.</summary>
    public static bool IsPaused { get; set; }
    public State? CurrentState
    {
        get => _currentState.Live;
        set => _currentState = value;
    }
    public string PreviousStateId { get; set; } = "";

    protected override void OnWake()
    {
        AssignContextToAllStates();
        ContextID = NextContextID++;
    }

    protected override void OnLateFrame()
    {
        if (!IsPaused)
            CurrentState?.LateUpdateState();
    }

    protected override void OnFrame()
    {
        if (IsPaused || CurrentState is not { } state)
            return;
        if (state.IsDone)
            SetCurrentState(state.GetNextStateId());
        CurrentState?.UpdateState();
    }

    public virtual void AssignContextToAllStates()
    {
        for (int i = 0; i < States.Count; i++)
            if (States[i] == null)
                States.RemoveAt(i--);
            else
                States[i].AssignContext(this);
    }

    public virtual State? GetState(string stateId)
    {
        foreach (var state in States)
            if (state != null && state.StateId == stateId)
                return state;
        return null;
    }

    /// <summary>Ends the running state and begins the named one; an unknown name leaves none.</summary>
    public virtual void SetCurrentState(string stateId)
    {
        if (CurrentState is { } old)
        {
            old.OnEnd();
            PreviousStateId = old.StateId;
        }
        CurrentState = GetState(stateId);
        CurrentState?.OnBegin();
    }
}
