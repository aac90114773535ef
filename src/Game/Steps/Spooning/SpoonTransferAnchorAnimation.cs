/*
 * Plays its clip when a transfer starts; m_AnimationPlayed then blocks a second play until Reset
 * stops the clip and clears the flag.
 */
namespace Corvel.QZB;

/// <summary>Shows its spoonful by a clip, once.</summary>
public class SpoonTransferAnchorAnimation : SpoonTransferAnchor
{
    public string m_AnimationName = "";
    public ClipPlayer? m_Animation;
    bool m_AnimationPlayed;

    protected override void OnWake() => m_Animation.Live?.Stop();

    public override void OnTransferStarted()
    {
        base.OnTransferStarted();
        // A missing clip leaves the flag false, so a later transfer tries again.
        if (m_AnimationPlayed || m_Animation == null || !m_Animation.Has(m_AnimationName) || m_Animation.IsPlaying())
            return;
        m_Animation.Play(m_AnimationName);
        m_AnimationPlayed = true;
    }

    public override void Reset()
    {
        base.Reset();
        m_Animation.Live?.Stop();
        m_AnimationPlayed = false;
    }
}
