using System.Collections;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>The packed lunchbox under confetti, with a heart.</summary>
public class LunchBoxPayoffStepView<T> : PayoffStepView<T>
    where T : LunchBoxPayoffRecipeStep
{
    public const float CONTETTI_FALL_TIME = 0.2f;
    const float DuckedMusic = 0.25f;
    const float DuckingSpeed = 1.5f;

    public LunchboxCheckmark? m_QZHeartAnimation;
    public SoundClip? m_ConfettiSFX;
    Routine? m_PayoffEndingCoroutine;
    bool m_HeartAnimationCompleted;
    bool m_ConfettiFallingCompleted;
    Timer? m_ConfettiFallTimer;
    Timer? _confettiStartTimer;

    LunchboxPayoffSceneSetup? CustomSceneSetup => SceneSetup as LunchboxPayoffSceneSetup;

    protected override void OnWake()
    {
        base.OnWake();
        m_ConfettiFallTimer = new Timer(CONTETTI_FALL_TIME) { OnDone = ConfettiCompleted };
        m_QZHeartAnimation.Live?.Owner.Active = false;
    }

    public override void StartOpeningSequence()
    {
        if (
            CustomSceneSetup is { } setup
            && RecipeManager.Instance.GetRecipeItemFromCurrentStep(PayoffSceneItem) is { } item
            && (setup.RecipeAnchor ?? m_MainAnchor) is { } place
        )
            RegisterRecipeItem(m_SceneItem = item, place.Position, place.LocalScale, true, true);
        base.StartOpeningSequence();
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (CustomSceneSetup is not { ConfittiStartDelay: > 0 and var delay })
        {
            OnConfittiDelayCompleted();
            return;
        }
        _confettiStartTimer = new Timer(delay) { OnDone = OnConfittiDelayCompleted };
        _confettiStartTimer.Start();
    }

    void OnConfittiDelayCompleted()
    {
        StartConfetti();
        if (m_QZHeartAnimation != null)
        {
            m_QZHeartAnimation.Owner.Active = true;
            m_QZHeartAnimation.Show(() => m_HeartAnimationCompleted = true);
        }
        if (m_ConfettiSFX != null)
            AudioManager.Instance?.PlaySFXWithMusicDucking(m_ConfettiSFX, DuckedMusic, DuckingSpeed);
        m_PayoffEndingCoroutine = StartRoutine(WaitForEnd());
    }

    protected override void OnTimerEnded()
    {
        m_ConfettiMaker.Live?.End();
        m_ConfettiFallTimer?.Start();
    }

    void ConfettiCompleted()
    {
        m_ConfettiFallingCompleted = true;
        if (m_ConfettiSFX != null)
            AudioManager.Instance?.StopSFX(m_ConfettiSFX);
    }

    IEnumerator WaitForEnd()
    {
        while (
            PauseManager.Instance.IsPaused
            || m_ConfettiMaker != null && !m_ConfettiFallingCompleted
            || m_QZHeartAnimation != null && !m_HeartAnimationCompleted
        )
            yield return null;
        OnStepFinish();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused)
            return;
        m_ConfettiFallTimer?.Update();
        _confettiStartTimer?.Update();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopRoutine(m_PayoffEndingCoroutine);
        m_ConfettiFallTimer = null;
        _confettiStartTimer = null;
    }
}

public class LunchBoxPayoffStepView : LunchBoxPayoffStepView<LunchBoxPayoffRecipeStep>;
