namespace Corvel.QZB;

/// <summary>Shows a thing that moves by a clip, once each time.</summary>
public class PulsingHintAnimation : HintAnimation
{
    public ClipPlayer? m_Animation;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_Animation != null && m_Animation.DefaultState is { } clip)
            m_AnimationDuration = clip.Length;
    }

    public override void ShowItems()
    {
        if (m_Animation == null)
            return;
        m_Animation.Owner.Active = true;
        m_Animation.Play();
    }

    public override void HideItems()
    {
        if (m_Animation == null)
            return;
        m_Animation.Stop();
        m_Animation.Owner.Active = false;
    }
}
