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

    /// <summary>What the narrator says to a child that hesitates.</summary>
    protected static void SetPrompt(string key) => RecipeManager.Instance.GetCurrentRecipeStep()?.CurrentPromptKey = key;

    public virtual void StartEndPhase(object? argument) => IsDone = true;

    public override string GetNextStateId() => "";
}
