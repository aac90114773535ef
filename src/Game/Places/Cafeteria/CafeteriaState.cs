namespace Corvel.QZB;

/// <summary>One state of the cafeteria. Its end can be handed to a clip as the call at its end.</summary>
public abstract class CafeteriaState : State
{
    public string m_CafeteriaStateId = "";
    protected CafeteriaContext? m_CafeteriaContext;

    protected override void OnWake() => StateId = m_CafeteriaStateId;

    public override void AssignContext(Context context)
    {
        base.AssignContext(context);
        m_CafeteriaContext = context as CafeteriaContext;
    }

    public override void OnEnd()
    {
        base.OnEnd();
        m_CafeteriaContext.Live?.FromStateId = StateId;
    }

    protected virtual void Init() { }

    public virtual void StartEndPhase() => StartEndPhase(null);

    public virtual void StartEndPhase(object? argument) => IsDone = true;

    public virtual void Refresh() { }
}
