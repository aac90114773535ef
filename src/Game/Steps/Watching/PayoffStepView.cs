/*
 * Runs the celebration: a photo if the step wants one, then confetti and a sound, then the way on.
 * StartConfetti sets m_Timer, OnFrame counts it down, and OnTimerEnded is the hook in which
 * PayoffStepView stops the confetti and finishes the step. The generic base does not start the
 * confetti itself; a subclass calls StartConfetti.
 */
namespace Corvel.QZB;

/// <summary>The finished dish under confetti.</summary>
public class PayoffStepView<T> : RecipeStepView<T>
    where T : PayoffRecipeStep
{
    public const string PayoffSceneItem = "SceneItem";
    const float ConfettiSeconds = 4;

    public RecipeItem? m_SceneItem;
    public Transform? m_MainAnchor;
    public ConfettiMaker? m_ConfettiMaker;
    public Transform? m_SpecialOrderAnchor;
    public SoundClip? m_SpecialOrderClip;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        // Zero means not running: OnFrame leaves it alone until StartConfetti sets it.
        m_Timer = 0;
        m_ConfettiMaker.Live?.RegisterObserver(this);
    }

    public override void OnViewOpened()
    {
        if (m_RecipeStep is { TakeRecipePhotoInPayoff: true })
            BakingPhotoManager.Instance.TakeRecipePhoto();
        base.OnViewOpened();
    }

    protected virtual void StartConfetti()
    {
        m_ConfettiMaker.Live?.Begin();
        BakingAudioManager.Instance.PlayPayoffSFX(false);
        m_Timer = ConfettiSeconds;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Time is taken off only if the earlier tests let it through, so a pause holds the
        // countdown. From 4 seconds, with frames of 0.5, the eighth frame fires; after that
        // m_Timer <= 0 stops a second firing.
        if (m_IsPlayingConfetti || m_Timer <= 0 || PauseManager.Instance.IsPaused || (m_Timer -= Time.Delta) > 0)
            return;
        OnTimerEnded();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is ConfettiMaker)
            OnConfettiEnded();
    }

    protected virtual void OnConfettiEnded() { }

    protected virtual void OnTimerEnded() { }
}

/// <summary>Celebrates, then leads on.</summary>
public class PayoffStepView : PayoffStepView<PayoffRecipeStep>
{
    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        StartConfetti();
    }

    protected override void OnTimerEnded()
    {
        m_ConfettiMaker.Live?.End();
        OnStepFinish();
    }
}
