namespace Corvel.QZB;

/// <summary>Moves things by clips.</summary>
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

    public override bool IsPlaying() => m_Animation != null && m_Animation.IsPlaying();

    public override bool IsPlaying(string animationName) => m_Animation != null && m_Animation.IsPlaying(animationName);
}
