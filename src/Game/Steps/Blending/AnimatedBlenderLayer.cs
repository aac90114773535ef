/*
 * Shows its layer by playing a reveal clip once the ingredient is dropped. Show and Hide just
 * switch the clip's object on and off, so the ratio given to Hide has no effect here.
 */
namespace Corvel.QZB;

/// <summary>Comes up by a clip, not picture by picture.</summary>
public class AnimatedBlenderLayer : BlenderLayer
{
    public const string DEFAULT_REVEAL_ANIMATION_NAME = "Reveal";
    public ClipPlayer? m_LayerAnimation;
    public string m_RevealAnimationName = DEFAULT_REVEAL_ANIMATION_NAME;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_LayerAnimation = null;
    }

    public override void OnDropped()
    {
        base.OnDropped();
        // The object may have been switched off by Hide, so it is made active before the clip
        // plays.
        Show();
        m_LayerAnimation?.Play(m_RevealAnimationName);
    }

    public override void Show() => m_LayerAnimation.Live?.Owner.Active = true;

    public override void Hide(float ratio) => m_LayerAnimation.Live?.Owner.Active = false;
}
