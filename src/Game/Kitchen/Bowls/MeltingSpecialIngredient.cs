/*
 * Keeps the highest mixing ratio reported and, once that passes the threshold, plays the melting
 * clip on all the parts it has been given. Reset plays the idle clip and lets it melt again.
 */
namespace Corvel.QZB;

/// <summary>A lump that melts, once, when it has been stirred a little.</summary>
public class MeltingSpecialIngredient : SpecialIngredient
{
    public const float RATIO_NEEDED_TO_PLAY_MELTING_ANIMATION = 0.2f;
    public string m_MeltingAnimation = "";
    public string m_IdleAnimation = "";
    protected bool m_HasMelt;
    protected readonly List<ClipPlayer> m_MeltingAnimations = [];

    public bool HasMelt => m_HasMelt;
    public override bool IsStillToMelt => !m_HasMelt;

    public override void OnMixed(float ratio)
    {
        m_MixedRatio = MathF.Max(ratio, m_MixedRatio);
        // The kept maximum is compared, not the latest report: if 0.3 came while the owner was
        // inactive, a later 0.1 still starts the melting.
        if (m_MixedRatio > RATIO_NEEDED_TO_PLAY_MELTING_ANIMATION && !m_HasMelt && Owner.ActiveInScene && ratio < 1)
            PlayMeltingAnimation();
    }

    public override void Reset()
    {
        base.Reset();
        m_HasMelt = false;
        PlayIdleAnimation();
    }

    public virtual void AddMeltingAnimation(ClipPlayer? animation)
    {
        if (animation == null || m_MeltingAnimations.Contains(animation))
            return;
        // The count is read before the part is added, so the first part gets index 0.
        TakeIn(animation.Owner, m_MeltingAnimations.Count);
        m_MeltingAnimations.Add(animation);
    }

    public virtual void RemoveMeltingAnimation(ClipPlayer animation) => m_MeltingAnimations.Remove(animation);

    protected virtual void PlayMeltingAnimation()
    {
        // Set even without a clip name, since IsStillToMelt depends on it.
        m_HasMelt = true;
        if (m_MeltingAnimation.Length > 0)
            foreach (var part in m_MeltingAnimations)
                part.Play(m_MeltingAnimation);
    }

    protected virtual void PlayIdleAnimation()
    {
        if (m_IdleAnimation.Length > 0)
            foreach (var part in m_MeltingAnimations)
                part.Play(m_IdleAnimation);
    }
}
