namespace Corvel.QZB;

/// <summary>Yuzette comes in.</summary>
public class CafeteriaEnterFromClassroomState : CafeteriaState
{
    public const string Selection = "Selection";
    const float StandsAt = 1.9f;

    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        (m_CafeteriaContext!.GetState(eCafeteriaStateId.RECIPECARDSELECTION_STATE) as CafeteriaRecipeCardSelectionState)?.ToggleActivity(
            true
        );
        AudioManager.Instance?.PlaySFX("Cafeteria/QZLUNCHBOX_INTRO_SFX_Footsteps");
        if (m_CafeteriaContext.YuzetteAnimation is not { } yuzette)
        {
            StartEndPhase();
            return;
        }
        yuzette.CurrentAnimationEvent(YuzetteAnimationConstants.CAFETERIA_WALK_IN, StandsAt, StartEndPhase); // the camera comes while she waves
        yuzette.Play(YuzetteAnimationConstants.CAFETERIA_WALK_IN, StartEndPhase);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        m_CafeteriaContext!.Zoom = Selection;
    }

    public override string GetNextStateId() => eCafeteriaStateId.ZOOM_STATE;
}
