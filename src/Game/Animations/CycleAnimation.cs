namespace Corvel.QZB;

/// <summary>A beginning, a middle that may go round, an end.</summary>
public class CycleAnimation : BaseAnimation
{
    public enum eState
    {
        INTRO_COMPLETED,
        CYCLE_COMPLETED,
        END_COMPLETED,
    }

    public string m_IntroClip = "start";
    public string m_CycleClip = "cycle";
    public string m_EndClip = "end";
    public bool m_IsHiddingWhenStopped = true;
    public SceneObject? m_AnimationObject;

    protected override void OnWake()
    {
        if (m_AnimationObject == null)
            m_AnimationObject = Owner;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_AnimationObject = null;
    }

    public override void Play()
    {
        m_AnimationObject.Live?.Active = true;
        Play(m_IntroClip);
    }

    /// <summary>It still plays its end.</summary>
    public override void Stop()
    {
        if (m_CurrentAnimation.Length > 0 && (m_CurrentAnimation == m_IntroClip || m_CurrentAnimation == m_CycleClip))
            OnAnimationEnded(m_CycleClip);
    }

    protected override void OnAnimationEnded(string animationName)
    {
        base.OnAnimationEnded(animationName);
        if (animationName == m_IntroClip)
        {
            NotifyObservers(eState.INTRO_COMPLETED);
            Play(m_CycleClip);
        }
        else if (animationName == m_CycleClip)
        {
            NotifyObservers(eState.CYCLE_COMPLETED);
            Play(m_EndClip);
        }
        else if (animationName == m_EndClip)
        {
            if (m_IsHiddingWhenStopped && m_AnimationObject != null)
                m_AnimationObject.Active = false;
            NotifyObservers(eState.END_COMPLETED);
        }
    }

    public override bool IsPlaying(string animationName) => IsPlaying() && m_CurrentAnimation == animationName;
}
