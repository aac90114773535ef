/*
 * Drives the bowl's content while the add animation plays. OnStart looks for an
 * IBowlContentAnimation among the children and gives it the clip length, then OnFrame updates it
 * as long as m_AddAnimationIsPlaying is set between the start and end hooks.
 */
namespace Corvel.QZB;

/// <summary>The content of the bowl moves along.</summary>
public class BowlParticleAnimation : ParticleAnimation
{
    IBowlContentAnimation? _bowlAnimation;
    protected bool m_AddAnimationIsPlaying;

    /// <summary>Not before: what is in the bowl has no size until it has woken.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        _bowlAnimation = GetInChildren<IBowlContentAnimation>(true);
        // Without one the error is logged and the rest goes on, with the content standing still.
        if (_bowlAnimation is null)
            Log.Error("Bowl Animation component not found");
        else
            _bowlAnimation.Initialize(m_IngredientAnimator?[m_AddAnimationName]?.Length ?? 0);
    }

    protected override void OnFrame()
    {
        // Returns before the base call, so a pause holds the base's frame work as well.
        if (PauseManager.Instance.IsPaused)
            return;
        base.OnFrame();
        if (m_AddAnimationIsPlaying)
            _bowlAnimation?.UpdateContent();
    }

    protected override void OnAddAnimationStarted()
    {
        base.OnAddAnimationStarted();
        m_AddAnimationIsPlaying = true;
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        m_AddAnimationIsPlaying = false;
    }
}
