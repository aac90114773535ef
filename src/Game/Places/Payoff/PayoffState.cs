namespace Corvel.QZB;

public abstract class PayoffState : State
{
    public string m_PayoffStateId = "";
    protected PayoffContext? _payoffContext;

    protected override void OnWake() => StateId = m_PayoffStateId;

    public override void AssignContext(Context context)
    {
        base.AssignContext(context);
        _payoffContext = context as PayoffContext;
    }

    public virtual void StartEndPhase(object? argument) => IsDone = true;

    public override string GetNextStateId() => "";
}
