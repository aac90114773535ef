namespace Corvel.QZB;

/// <summary>Plays the clips of Yuzette, her friends and the bus: once or round, with a call at the end and at any moment on the way.</summary>
public class QZAnimator : SingleAnimationWrapper
{
    public delegate void AnimationEventFired();
    QZAnimatorAnimationEvents? m_QZAnimatorEvents;

    protected override void OnWake() { }

    public bool IsPlaying => m_Animation != null && m_Animation.IsPlaying();

    ClipState? Find(string animationName) => string.IsNullOrEmpty(animationName) || m_Animation == null ? null : m_Animation[animationName];

    public void Play(
        string animationName,
        AnimationEndCallback? animationEndCallback = null,
        AnimationEventCallback? animationEventCallback = null,
        object? parameter = null,
        float callbackDelay = 0,
        ClipWrap wrapMode = ClipWrap.Once
    )
    {
        if (Find(animationName) is not { } clip)
        {
            // Without the clip its end is now: whoever waits for it goes on.
            if (animationEndCallback is not null)
                DelayCall.ByOneFrame(() =>
                {
                    if (!IsDestroyed)
                        animationEndCallback(parameter);
                });
            return;
        }
        Begin(animationEndCallback, animationEventCallback, parameter, callbackDelay);
        clip.Wrap = wrapMode;
        clip.Speed = 1;
        m_Animation!.Play(animationName);
    }

    /// <summary>The clip's first picture.</summary>
    public void Show(string animationName)
    {
        if (Find(animationName) is not { } clip)
            return;
        m_AnimationPlayCalled = false;
        m_Animation!.Play(animationName);
        clip.Time = 0;
        clip.Speed = 0;
        m_Animation.Pose(animationName, 0);
    }

    public float GetAnimationLength(string animationName)
    {
        if (Find(animationName) is { } clip)
            return clip.Length;
        Log.Info($"Animation {animationName}does not exist.");
        return 0;
    }

    /// <summary>Calls at a moment of a clip; the last call given counts for all its moments.</summary>
    public void CurrentAnimationEvent(string animationName, float fireTime, AnimationEventFired? callback)
    {
        if (Find(animationName) is not { } clip)
            return;
        if (m_QZAnimatorEvents == null)
            m_QZAnimatorEvents = m_Animation!.Get<QZAnimatorAnimationEvents>() ?? m_Animation.Owner.Add<QZAnimatorAnimationEvents>();
        float time = MathF.Min(fireTime, clip.Length);
        if (!clip.Events.Exists(e => e.Operation == nameof(QZAnimatorAnimationEvents.AnimationEventFired) && e.Time == time))
            clip.Events.Add(new ClipEvent { Time = time, Operation = nameof(QZAnimatorAnimationEvents.AnimationEventFired) });
        m_QZAnimatorEvents.m_AnimationEventFired = callback;
    }

    public override void OnAnimationDone() => StartCallbackTimer();
}

/// <summary>Hears the moments of a clip for a `QZAnimator`.</summary>
public class QZAnimatorAnimationEvents : Component
{
    public QZAnimator.AnimationEventFired? m_AnimationEventFired;

    [Callable]
    public void AnimationEventFired() => m_AnimationEventFired?.Invoke();
}
