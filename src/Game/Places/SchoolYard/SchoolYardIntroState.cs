/*
 * Plays the morning up to noon: the camera's descent, the bus, then the clock, whose end calls
 * StartEndPhase. Coming from the day-night cycle, OnBegin skips the descent and starts PlayBus
 * directly; otherwise it lifts the camera and the sky levels first, and ComeDown brings them back
 * before the bus. The music runs beside this: PlayMusic starts an intro clip, and UpdateState
 * changes to the loop when the clip's time is up.
 */
namespace Corvel.QZB;

/// <summary>The camera comes down from the stars, the bus passes, the clock runs to noon.</summary>
public class SchoolYardIntroState : SchoolYardState
{
    public const string DEFAULT_MUSIC_PATH = "Audio/Music/";
    public const float FROM_BUS_TO_CLOCK_ANIMATION_TIME = 1;
    public const float TWEEN_FROM_SKY_DURATION = 2;
    public const float WAIT_IN_SKY_DURATION = 1.5f;
    public const float SKY_CHANGE_DURATION = 1.5f;
    public static readonly Vector3 CAMERA_SKY_POSITION = new(0, 800);

    /// <summary>
    /// Both positions are saved by Raise and are the targets of ComeDown; they are set only on the
    /// way that begins in the sky.
    /// </summary>
    Vector3 m_OriginalFirstLevelPosition;
    Vector3 m_OriginalSecondLevelPosition;
    SoundClip? m_LoopAudio;
    /// <summary>
    /// Seconds left until the loop takes over; counted down in UpdateState.
    /// </summary>
    float m_PayoffMusicTimer;
    bool m_IsPLayingPayoffMusic;
    bool _hasBusPassed;

    public override void OnBegin()
    {
        base.OnBegin();
        if (m_SchoolYardContext is not { } context)
            return;
        // The day-night cycle leads back to this state. A flag left over from an earlier run would
        // make OnBusPassed return at once, and the clock would never start.
        _hasBusPassed = false;
        PlayMusic("QZLUNCHBOX_Music_Intro", GameConstants.MENU_BACKGROUND_MUSIC, 0);
        context.PibboRatAnimation.Live?.Active = false;
        if (context.PreviousStateId == eSchoolYardStateId.DAYNIGHTCYCLE_STATE)
        {
            this.StartStoppableCoroutine(PlayBus());
            return;
        }
        context.ShowYuzette();
        context.m_FallingStar.Live?.Play();
        m_OriginalFirstLevelPosition = Raise(context.FirstSkyLevel, SchoolYardContext.FIRST_LEVEL_SKY_POSITION);
        m_OriginalSecondLevelPosition = Raise(context.SecondSkyLevel, SchoolYardContext.SECOND_LEVEL_SKY_POSITION);
        // Only X and Y come from the constant; the camera keeps its own depth, so one at Z -500
        // goes to (0, 800, -500).
        if (SchoolYardContext.MainCamera is { } camera)
            camera.Transform.Position = CAMERA_SKY_POSITION with { Z = camera.Transform.Position.Z };
        this.StartStoppableCoroutine(ComeDown());
    }

    static Vector3 Raise(Transform? level, Vector3 to)
    {
        // A missing level yields a zero position, which goes unused because ComeDown tests the
        // level again.
        if (level is null)
            return default;
        var from = level.LocalPosition;
        level.LocalPosition = to with { Z = from.Z };
        return from;
    }

    System.Collections.IEnumerator ComeDown()
    {
        var context = m_SchoolYardContext!;
        yield return Wait.Seconds(WAIT_IN_SKY_DURATION);
        if (context.Sky is { } sky)
            Tweens.Fade(sky, 0, TWEEN_FROM_SKY_DURATION).Ease(Ease.InOutQuad).With(this);
        if (SchoolYardContext.MainCamera is { } camera)
            Tweens
                .Move(camera.Transform, new Vector3(0, 0, camera.Transform.Position.Z), TWEEN_FROM_SKY_DURATION)
                .Ease(Ease.InOutQuad)
                .With(this);
        if (context.FirstSkyLevel is { } first)
            Tweens.MoveLocally(first, m_OriginalFirstLevelPosition, TWEEN_FROM_SKY_DURATION).Ease(Ease.InOutQuad).With(this);
        if (context.SecondSkyLevel is { } second)
            Tweens.MoveLocally(second, m_OriginalSecondLevelPosition, TWEEN_FROM_SKY_DURATION).Ease(Ease.InOutQuad).With(this);
        // This wait of 1.5 s is shorter than the 2 s descent, so the bus sets off about half a
        // second before the camera has landed.
        yield return Wait.Seconds(WAIT_IN_SKY_DURATION);
        this.StartStoppableCoroutine(PlayBus());
    }

    System.Collections.IEnumerator PlayBus()
    {
        yield return null;
        // With no bus, or with one still driving from the day-night cycle, the clock's turn comes
        // at once instead of a second start.
        if (m_SchoolYardContext!.Bus is not { IsPlaying: false } bus)
            OnBusPassed();
        else
        {
            bus.CurrentAnimationEvent(YuzetteAnimationConstants.SCHOOLYARD_BUS, FROM_BUS_TO_CLOCK_ANIMATION_TIME, OnBusPassed);
            bus.Play(YuzetteAnimationConstants.SCHOOLYARD_BUS, _ => OnBusPassed());
        }
    }

    void OnBusPassed()
    {
        // The animation event and the animation's end both call this. The first call wins, and one
        // that comes when the state isn't running is dropped.
        if (_hasBusPassed || !IsRunningState)
            return;
        _hasBusPassed = true;
        var context = m_SchoolYardContext!;
        if (context.Sky is { } sky)
            Tweens.Fade(sky, 0, SKY_CHANGE_DURATION).Ease(Ease.InOutQuad).With(this);
        if (context.Clock is { } clock)
            clock.Play(OnClockStruckNoon);
        else
            StartEndPhase();
    }

    void OnClockStruckNoon(SceneObject clock) => StartEndPhase();

    void PlayMusic(string introName, string loopName, float delay)
    {
        // Without an audio manager or intro clip the timer is not started here, so the loop isn't
        // started by this call either.
        if (AudioManager.Instance is not { } audio || Find(introName) is not { } intro)
            return;
        m_LoopAudio = Find(loopName);
        audio.SetMusicAsLooping(false);
        audio.PlayMusic(intro);
        m_IsPLayingPayoffMusic = true;
        m_PayoffMusicTimer = intro.Length + delay;
    }

    /// <summary>
    /// Tries the name inside the music folder first, then the bare name, so a name that is already
    /// a full path works too.
    /// </summary>
    static SoundClip? Find(string name) => Assets.ByPath<SoundClip>(DEFAULT_MUSIC_PATH + name) ?? Assets.ByPath<SoundClip>(name);

    public override void UpdateState()
    {
        // The subtraction stands last on purpose of order: the earlier tests cut it off, so the
        // timer runs only while the intro clip plays and the game isn't paused.
        if (!m_IsPLayingPayoffMusic || PauseManager.Instance.IsPaused || (m_PayoffMusicTimer -= Time.Delta) > 0)
            return;
        m_IsPLayingPayoffMusic = false;
        AudioManager.Instance?.SetMusicAsLooping(true);
        AudioManager.Instance?.PlayMusic(m_LoopAudio, false);
    }

    public override string GetNextStateId() => eSchoolYardStateId.ENTERSCHOOL_STATE;
}
