using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Night falls, and the next morning comes.</summary>
public class SchoolYardDayNightCycleState : SchoolYardState
{
    public const float TWEEN_TO_SKY_DURATION = 4;
    public const float TIME_TO_WAIT_IN_SKY = 1;
    public const float NIGHT_SKY_ENTRY_DURATION = 4;
    public const float START_MOVING_BUS_DELAY = 2.25f;
    public const float BEFORE_LUNCH_ROTATION = -181;
    const float DayBreakDuration = 3;
    public static readonly Vector3 CAMERA_SKY_POSITION = new(0, 800);

    Vector3 m_OriginalCameraPosition;
    Vector3 m_OriginalFirstLevelPosition;
    Vector3 m_OriginalSecondLevelPosition;
    readonly Timer m_AmbianceDelay = new(2);

    public override void OnBegin()
    {
        base.OnBegin();
        m_AmbianceDelay.OnDone = PlayAmbiance;
        m_SchoolYardContext!.PlayNightMusic();
        MoveCameraToSky();
    }

    Vector3 MoveLevel(Transform? level, Vector3 to)
    {
        if (level is null)
            return default;
        var from = level.LocalPosition;
        Tweens.MoveLocally(level, to with { Z = from.Z }, TWEEN_TO_SKY_DURATION).Ease(Ease.InOutQuad).With(this);
        return from;
    }

    void MoveCameraToSky()
    {
        m_AmbianceDelay.Start();
        var context = m_SchoolYardContext!;
        m_OriginalFirstLevelPosition = MoveLevel(context.FirstSkyLevel, SchoolYardContext.FIRST_LEVEL_SKY_POSITION);
        m_OriginalSecondLevelPosition = MoveLevel(context.SecondSkyLevel, SchoolYardContext.SECOND_LEVEL_SKY_POSITION);
        if (context.Sky is { } sky)
            Tweens.Fade(sky, 1, NIGHT_SKY_ENTRY_DURATION).Ease(Ease.InOutQuad).With(this);
        if (SchoolYardContext.MainCamera is not { } camera)
        {
            MoveToSkyComplete();
            return;
        }
        m_OriginalCameraPosition = camera.Transform.LocalPosition;
        Tweens
            .MoveLocally(camera.Transform, CAMERA_SKY_POSITION with { Z = m_OriginalCameraPosition.Z }, TWEEN_TO_SKY_DURATION)
            .Ease(Ease.InOutQuad)
            .With(this)
            .Done(MoveToSkyComplete);
    }

    public override void UpdateState() => m_AmbianceDelay.Update();

    void PlayAmbiance()
    {
        var context = m_SchoolYardContext!;
        context.StopLoop(SchoolYardView.AMBIANCE_LOOPING_SFX_KEY, fadeOut: true);
        context.StartAmbience(SchoolYardView.NIGHT_AMBIANCE_LOOPING_SFX_KEY, SchoolYardView.NIGHT_AMBIANCE_LOOPING_SFX_PATH);
    }

    void MoveToSkyComplete()
    {
        var context = m_SchoolYardContext!;
        context.m_FallingStar.Live?.Play();
        context.DestroyLunchboxes();
        context.ShowYuzette();
        context.Bus?.Owner.Active = true;
        context.PibboRatAnimation.Live?.Active = false;
        if (context.Clock is { } clock)
        {
            clock.SetMinuteHandRotationAngle(BEFORE_LUNCH_ROTATION);
            clock.ShowAnimationStart();
        }
        this.StartStoppableCoroutine(WaitInSky());
    }

    System.Collections.IEnumerator WaitInSky()
    {
        yield return Wait.Seconds(TIME_TO_WAIT_IN_SKY);
        MoveCameraToSchool();
        yield return Wait.Seconds(START_MOVING_BUS_DELAY);
        if (m_SchoolYardContext!.Bus is { IsPlaying: false } bus)
            bus.Play(YuzetteAnimationConstants.SCHOOLYARD_BUS);
    }

    void MoveCameraToSchool()
    {
        var context = m_SchoolYardContext!;
        context.StartAmbience(SchoolYardView.AMBIANCE_LOOPING_SFX_KEY, SchoolYardView.AMBIANCE_LOOPING_SFX_PATH);
        context.StopLoop(SchoolYardView.NIGHT_AMBIANCE_LOOPING_SFX_KEY, fadeOut: true);
        MoveLevel(context.FirstSkyLevel, m_OriginalFirstLevelPosition);
        MoveLevel(context.SecondSkyLevel, m_OriginalSecondLevelPosition);
        if (context.Sky is { } sky)
            Tweens.Fade(sky, 0, DayBreakDuration).Ease(Ease.InOutQuad).With(this);
        if (SchoolYardContext.MainCamera is { } camera)
            Tweens
                .MoveLocally(camera.Transform, m_OriginalCameraPosition, TWEEN_TO_SKY_DURATION)
                .Ease(Ease.InOutQuad)
                .With(this)
                .Done(StartEndPhase);
        else
            StartEndPhase();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        m_SchoolYardContext!.ViewParameters[GameConstants.FULL_CYCLE_KEY] = true;
    }

    public override string GetNextStateId() => eSchoolYardStateId.INTRO_STATE;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_AmbianceDelay.OnDone = null;
    }
}
