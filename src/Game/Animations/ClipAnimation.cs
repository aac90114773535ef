namespace Corvel.QZB;

/// <summary>Moves things by clips.</summary>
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
        m_AnimationObject!.Play();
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
        m_AnimationObject.Live?.Stop();
        m_CurrentAnimation = "";
    }
}
