using Corvel.Sprites.Animations;

namespace Corvel.QZB;

/// <summary>Shows frames of a sprite.</summary>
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
        else
            base.Stop();
    }

    public override bool IsPlaying() => m_CurrentAnimation.Length > 0;
}
