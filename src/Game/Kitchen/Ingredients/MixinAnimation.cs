namespace Corvel;

/// <summary>Is also heard as it tips.</summary>
public class MixinAnimation : TappableIngredientParticleAnimation
{
    [Authored]
    SoundClip? _tiltAnimationSFX;

    protected override void PlayAnimationClip(string clipName)
    {
        base.PlayAnimationClip(clipName);
        if (clipName == m_InAnimationName)
            AudioManager.Instance?.PlaySFX(_tiltAnimationSFX);
    }
}
