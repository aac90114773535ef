/*
 * Starts a sound and one clip, then checks in each unpaused frame whether the clip still plays.
 * Play stores the callbacks through Begin; OnFrame notices the end and calls OnAnimationDone,
 * which switches the clip's object off and starts a timer, and OnWaitDone calls back when that
 * runs out. The played flag and the timer carry the state between frames, so a derived class with
 * its own way to animate can call Begin and keep the rest.
 */
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Plays one of some clips with a sound, and calls back a while after its end.</summary>
public class SingleAnimationWrapper : SubjectObserver
{
    public delegate void AnimationEndCallback(object? parameter);
    public delegate void AnimationEventCallback(object? parameter);

    public ClipPlayer? m_Animation;
    public SoundClip? m_SFX;
    public string[] m_AnimationNames = [];
    public bool m_PlayOnAwake;
    protected AnimationEndCallback? m_AnimationEndCallback;
    protected AnimationEventCallback? m_AnimationEventCallback;
    protected object? m_Parameter;
    protected float m_CallBackDelay;
    protected Timer? m_CallBackTimer;
    protected bool m_AnimationPlayCalled;

    protected override void OnWake()
    {
        // Goes past Begin, so no sound plays, no callback follows and the object is not switched
        // off at the clip's end.
        if (m_PlayOnAwake)
            PlayAny();
        else if (m_Animation != null)
            m_Animation.Owner.Active = false;
    }

    void PlayAny()
    {
        if (m_Animation == null)
            return;
        if (m_AnimationNames.Length > 0)
            m_Animation.Play(m_AnimationNames[Random.Range(0, m_AnimationNames.Length)]);
        else
            m_Animation.Play();
    }

    public void Play(
        AnimationEndCallback? animationEndCallback,
        AnimationEventCallback? animationEventCallback,
        object? parameter,
        float callbackDelay
    )
    {
        Begin(animationEndCallback, animationEventCallback, parameter, callbackDelay);
        // OnWake and the end of an earlier clip switch the object off, so it has to come on before
        // the clip starts.
        m_Animation.Live?.Owner.Active = true;
        PlayAny();
    }

    /// <summary>Whoever still waited after the last one is not called any more.</summary>
    protected void Begin(
        AnimationEndCallback? animationEndCallback,
        AnimationEventCallback? animationEventCallback,
        object? parameter,
        float callbackDelay
    )
    {
        m_AnimationPlayCalled = true;
        m_AnimationEndCallback = animationEndCallback;
        m_AnimationEventCallback = animationEventCallback;
        m_Parameter = parameter;
        m_CallBackDelay = callbackDelay;
        // Only the timer in this field is updated, so an earlier wait ends here; otherwise it
        // would call the new callback too soon.
        m_CallBackTimer = null;
        AudioManager.Instance?.PlaySFX(m_SFX);
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        m_CallBackTimer?.Update();
        // Without a clip player the end counts as reached at once, so the callback still comes
        // after its delay.
        if (!m_AnimationPlayCalled || m_Animation != null && m_Animation.IsPlaying())
            return;
        // Cleared before the call, so that the end is handled once for each Begin and an override
        // may begin anew.
        m_AnimationPlayCalled = false;
        OnAnimationDone();
    }

    public virtual void OnAnimationDone()
    {
        m_Animation.Live?.Owner.Active = false;
        StartCallbackTimer();
    }

    protected void StartCallbackTimer()
    {
        m_CallBackTimer = new Timer(m_CallBackDelay) { IsHandlingPauseManager = true, OnDone = OnWaitDone };
        m_CallBackTimer.Start();
    }

    [Callable]
    public virtual void OnAnimationEvent() => m_AnimationEventCallback?.Invoke(m_Parameter);

    public virtual void OnWaitDone()
    {
        m_CallBackTimer?.Stop();
        // Dropped before the call, because the callback may start the next clip.
        m_CallBackTimer = null;
        m_AnimationEndCallback?.Invoke(m_Parameter);
    }
}
