using Corvel.Sprites.Animations;

namespace Corvel.QZB;

/// <summary>Shows frames of a sprite.</summary>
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
