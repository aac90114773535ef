namespace Corvel.QZB;

/// <summary>Leads on to the recipe.</summary>
public class CafeteriaRequirementRevealState : CafeteriaState
{
    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        StartEndPhase();
    }

    public override string GetNextStateId() => eCafeteriaStateId.EMPTY_STATE;
}
