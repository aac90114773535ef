/*
 * Rings the bell, sends Yuzette through the door and then leaves for the main menu. OnBegin starts
 * the camera zoom and the bell side by side; the bell leads to EnterSchool, whose animation ends
 * in StartEndPhase, and OnEnd triggers the flow action. During the zoom a tween moves the camera
 * while UpdateState sets its size frame by frame. OnDestroyed puts back the size and position that
 * OnWake took.
 */
using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>The bell rings and Yuzette goes in.</summary>
public class SchoolYardEnterSchoolState : SchoolYardState
{
    public const string GO_TO_MAIN_MENU = GameConstants.GO_TO_MAIN_MENU_ACTION;
    public const string ADVERTISEMENT_WARNING = "ADVERTISEMENT_WARNING";
    public const string LANDING_PAGE = "LANDING_PAGE";
    public const float BELL_ANIMATION_EVENT_FIRE_TIME = 1;
    public const float CAMERA_ZOOM_SIZE = 270;
    public const float CAMERA_ZOOM_DURATION = 1;
    public const float CAMERA_ZOOM_BELL_DELAY = 1;
    const float FirstStepAt = 1.4f;
    public static readonly Vector3 CAMERA_ZOOM_POSITION = new(0, -112, -500);

    const string Door = "Door";

    public QZAnimator? m_Bell;
    public ClipPlayer? m_Door;
    float m_StartingCameraSize;
    float m_ZoomT;
    /// <summary>
    /// Size at the moment the zoom starts, read after the delay; m_StartingCameraSize is the one
    /// from OnWake and serves only to restore the camera.
    /// </summary>
    float _sizeBeforeZoom;
    Vector3 m_StartingCameraPosition;
    bool m_IsEntering;
    bool m_IsZooming;

    protected override void OnWake()
    {
        base.OnWake();
        if (SchoolYardContext.MainCamera is { } camera)
            (m_StartingCameraSize, m_StartingCameraPosition) = (camera.OrthographicSize, camera.Transform.Position);
    }

    public override void OnBegin()
    {
        base.OnBegin();
        this.StartStoppableCoroutine(Zoom());
        if (m_Bell == null)
        {
            EnterSchool();
            return;
        }
        // The event inside the ringing and the end of the ringing both call EnterSchool, so the
        // walk starts even if just one of them comes; m_IsEntering drops the second call.
        m_Bell.CurrentAnimationEvent(YuzetteAnimationConstants.SCHOOLYARD_BELL_RING, BELL_ANIMATION_EVENT_FIRE_TIME, EnterSchool);
        m_Bell.Play(YuzetteAnimationConstants.SCHOOLYARD_BELL_RING, _ => EnterSchool());
    }

    System.Collections.IEnumerator Zoom()
    {
        yield return Wait.Seconds(CAMERA_ZOOM_BELL_DELAY);
        if (SchoolYardContext.MainCamera is not { } camera)
            yield break;
        _sizeBeforeZoom = camera.OrthographicSize;
        m_IsZooming = true;
        m_ZoomT = 0;
        Tweens.Move(camera.Transform, CAMERA_ZOOM_POSITION, CAMERA_ZOOM_DURATION).Ease(Ease.InOutQuad).With(this);
    }

    public override void UpdateState()
    {
        if (!m_IsZooming || PauseManager.Instance.IsPaused || SchoolYardContext.MainCamera is not { } camera)
            return;
        // Time is added only while the game isn't paused, so the size stands still during a pause
        // and goes on from there.
        m_ZoomT += Time.Delta;
        // Blends from the size before the zoom to 270: starting at 540 with a ratio of 0.5, the
        // size is 540 + (270 - 540) * 0.5 = 405. Clamp01 keeps a last frame that runs past the
        // duration from overshooting.
        camera.OrthographicSize =
            _sizeBeforeZoom
            + (CAMERA_ZOOM_SIZE - _sizeBeforeZoom)
                * Numbers.Clamp01(
                    InterpolationAnimation.GetInterpolationRatio(0, CAMERA_ZOOM_DURATION, m_ZoomT, InterpolationEaseInOutType.Quad)
                );
        m_IsZooming = m_ZoomT < CAMERA_ZOOM_DURATION;
    }

    void EnterSchool()
    {
        if (m_IsEntering)
            return;
        m_IsEntering = true;
        if (m_SchoolYardContext!.Yuzette is { } yuzette)
        {
            yuzette.Play(YuzetteAnimationConstants.SCHOOLYARD_ENTER_SCHOOL, StartEndPhase);
            m_Door.Live?.Play(Door);
            Tweens.Call(FirstStepAt, () => AudioManager.Instance?.PlaySFX("SchoolYard/StepsIn")).With(this);
        }
        else
            StartEndPhase();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        // The parameters go along with the action as they are, so whatever earlier states put in,
        // such as the full cycle flag, reaches the main menu too.
        var parameters = m_SchoolYardContext!.ViewParameters;
        if (FlowManager.Instance.LastActiveViewKey is ADVERTISEMENT_WARNING or LANDING_PAGE)
            parameters[GameConstants.FROM_LAUNCH] = true;
        FlowManager.Instance.TriggerAction(GO_TO_MAIN_MENU, parameters);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (SchoolYardContext.MainCamera is { } camera)
            (camera.OrthographicSize, camera.Transform.Position) = (m_StartingCameraSize, m_StartingCameraPosition);
    }
}
