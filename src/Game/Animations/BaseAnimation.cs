using Corvel.Sprites.Animations;

namespace Corvel.QZB;

/// <summary>One way to play frames of sprites and named clips.</summary>
public class BaseAnimation : Subject
{
    public delegate void AnimationEnded(string animationName);
    public AnimationEnded? m_OnAnimationEnd;
    protected string m_CurrentAnimation = "";

    public virtual void Play() { }

    public virtual void Play(string animationName) { }

    public virtual void Stop() { }

    public virtual bool IsPlaying() => false;

    public virtual bool IsPlaying(string animationName) => false;

    protected virtual void OnAnimationEnded(string animationName)
    {
        m_CurrentAnimation = "";
        m_OnAnimationEnd?.Invoke(animationName);
    }
}

static class SpriteClips
{
    public static int IdOf(this CorvelAnimatedSprite sprite, string name) =>
        sprite.AnimationData is { } data ? data.GetClipIdByName(name) : -1;
}

public class CorvelAnimation : BaseAnimation
{
    public CorvelAnimatedSprite? m_AnimationObject;

    protected override void OnWake()
    {
        if (m_AnimationObject == null)
            m_AnimationObject = GetInChildren<CorvelAnimatedSprite>(true);
        m_AnimationObject.Live?.AnimationComplete += OnCorvelAnimationEnded;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_AnimationObject.Live?.AnimationComplete -= OnCorvelAnimationEnded;
        m_AnimationObject = null;
    }

    public override void Play()
    {
        if (m_AnimationObject?.AnimationData is { AnimationClips: [var first, ..] })
            Play(first.ClipName);
    }

    public override void Play(string animationName)
    {
        if (m_AnimationObject == null || m_AnimationObject.IdOf(animationName) is not (>= 0 and var id))
            return;
        m_CurrentAnimation = animationName;
        m_AnimationObject.Play(id);
    }

    public override void Stop() => m_AnimationObject.Live?.Stop();

    protected virtual void OnCorvelAnimationEnded(CorvelAnimatedSprite sprite, int clipId) =>
        OnAnimationEnded(sprite.AnimationData!.AnimationClips[clipId].ClipName);
}

public class ClipAnimation : BaseAnimation
{
    protected IReadOnlyList<ClipState> m_ClipList = [];
    public ClipPlayer? m_AnimationObject;

    protected override void OnWake()
    {
        if (m_AnimationObject == null)
            m_AnimationObject = GetInChildren<ClipPlayer>(true);
        if (m_AnimationObject != null)
            m_ClipList = m_AnimationObject.States;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_AnimationObject = null;
    }

    protected override void OnFrame()
    {
        if (
            m_CurrentAnimation.Length > 0
            && m_AnimationObject != null
            && !m_AnimationObject.IsPlaying(m_CurrentAnimation)
            && !PauseManager.Instance.IsPaused
        )
            OnAnimationEnded(m_CurrentAnimation);
    }

    public override void Play()
    {
        if (m_ClipList.Count == 0)
            return;
        m_AnimationObject!.Play(m_AnimationObject.Default);
        m_CurrentAnimation = m_ClipList[0].Name;
    }

    public override void Play(string animationName)
    {
        if (string.IsNullOrEmpty(animationName) || m_AnimationObject == null || !m_AnimationObject.Has(animationName))
            return;
        m_AnimationObject.Play(animationName);
        m_CurrentAnimation = animationName;
    }

    public override void Stop()
    {
        if (m_AnimationObject != null && m_CurrentAnimation.Length > 0)
            m_AnimationObject.Stop(m_CurrentAnimation);
        m_CurrentAnimation = "";
    }
}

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

public class CorvelCycleAnimation : CycleAnimation
{
    public CorvelAnimatedSprite? m_Animation;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_Animation == null)
            m_Animation = m_AnimationObject!.Get<CorvelAnimatedSprite>();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Animation.Live?.AnimationComplete -= OnCompleted;
        m_Animation = null;
    }

    public override void Play(string animationName)
    {
        if (m_Animation == null || m_Animation.IdOf(animationName) is not (>= 0 and var id))
        {
            OnAnimationEnded(animationName);
            return;
        }
        m_Animation.AnimationComplete -= OnCompleted;
        m_Animation.AnimationComplete += OnCompleted;
        m_CurrentAnimation = animationName;
        m_Animation.Play(id);
    }

    void OnCompleted(CorvelAnimatedSprite sprite, int clipId)
    {
        sprite.AnimationComplete -= OnCompleted;
        OnAnimationEnded(sprite.AnimationData!.AnimationClips[clipId].ClipName);
    }

    public override void Stop()
    {
        if (m_Animation == null)
            return;
        if (m_CurrentAnimation.Length == 0)
        {
            m_Animation.Stop();
            m_Animation.AnimationComplete -= OnCompleted;
        }
        else if (m_CurrentAnimation == m_IntroClip || m_CurrentAnimation == m_CycleClip)
            OnAnimationEnded(m_CycleClip);
    }

    public override bool IsPlaying() => m_CurrentAnimation.Length > 0;
}

public class ClipCycleAnimation : CycleAnimation
{
    public ClipPlayer? m_Animation;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_Animation == null)
            m_Animation = m_AnimationObject!.Get<ClipPlayer>();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Animation = null;
    }

    protected override void OnFrame()
    {
        if (m_CurrentAnimation.Length > 0 && m_Animation != null && !m_Animation.IsPlaying(m_CurrentAnimation))
            OnAnimationEnded(m_CurrentAnimation);
    }

    public override void Play(string animationName)
    {
        if (m_Animation == null || !m_Animation.Has(animationName))
        {
            OnAnimationEnded(animationName);
            return;
        }
        m_CurrentAnimation = animationName;
        m_Animation.Play(animationName);
    }

    public override void Stop()
    {
        if (
            m_CurrentAnimation.Length > 0
            && m_Animation != null
            && (m_Animation.IsPlaying(m_IntroClip) || m_Animation.IsPlaying(m_CycleClip))
        )
            OnAnimationEnded(m_CycleClip);
    }

    public override bool IsPlaying() => m_Animation != null && m_Animation.IsPlaying();

    public override bool IsPlaying(string animationName) => m_Animation != null && m_Animation.IsPlaying(animationName);
}
