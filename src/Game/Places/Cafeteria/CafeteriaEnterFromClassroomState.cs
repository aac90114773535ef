namespace Corvel.QZB;

/// <summary>Yuzette comes in.</summary>
public class CafeteriaEnterFromClassroomState : CafeteriaState
{
    public const string Selection = "Selection";

    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        AudioManager.Instance?.PlaySFX("Cafeteria/QZLUNCHBOX_INTRO_SFX_Footsteps");
        if (m_CafeteriaContext!.YuzetteAnimation is { } yuzette)
            yuzette.Play(YuzetteAnimationConstants.CAFETERIA_WALK_IN, StartEndPhase);
        else
            StartEndPhase();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        m_CafeteriaContext!.Zoom = Selection;
        m_CafeteriaContext.LetYuzetteWait();
    }

    public override string GetNextStateId() => eCafeteriaStateId.ZOOM_STATE;
}
