using System.Collections;

namespace Corvel.QZB;

/// <summary>A shaker: each tap lets some grains fall, and the next tap waits for them.</summary>
public class TappableParticleIngredientObject : TappableIngredientObject
{
    public int m_NumberOfParticlesPerTap;
    public float m_SFXDelayBeforeFirstParticle;
    public float m_SFXDelayBetweenParticles;
    public List<SoundClip> m_ParticleOrderedDropSFX = [];
    bool _tapsEnabled = true;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_IngredientAnimation is not TappableIngredientParticleAnimation animation)
            return;
        animation.RegisterObserver(this);
        RegisterObserver(animation);
    }

    protected override void OnIngredientTapped()
    {
        if (!_tapsEnabled)
            return;
        _tapsEnabled = !HasGrains; // without them nothing tells when the next tap may come
        base.OnIngredientTapped();
        if (m_ParticleOrderedDropSFX.Count > 0)
            this.StartStoppableCoroutine(PlayDropSFX());
    }

    protected override void UpdateState() { } // taps bring it, not time

    protected override void OnTap()
    {
        if (!AreAllTapsDone()) // the last one brings all that is left
            AddPortion(1f / m_NumberOfTap);
    }

    IEnumerator PlayDropSFX()
    {
        for (int i = 0; i < m_NumberOfParticlesPerTap; i++)
        {
            for (float left = i == 0 ? m_SFXDelayBeforeFirstParticle : m_SFXDelayBetweenParticles; left > 0; left -= Time.Delta)
                yield return null;
            AudioManager.Instance?.PlaySFX(m_ParticleOrderedDropSFX[Math.Min(i, m_ParticleOrderedDropSFX.Count - 1)]);
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is not TappableIngredientParticleAnimation.eTappableIngredientParticleAnimationAction)
            return;
        if (AreAllTapsDone())
            UpdateToNextState(eIngredientObjectState.EXIT);
        else
            _tapsEnabled = true;
    }

    bool HasGrains => m_IngredientAnimation is TappableIngredientParticleAnimation;

    protected override void OnIngredientsAdded() => m_IngredientAnimation.Live?.IsAddingCompleted = true;

    protected override void OnAllIngredientTapped()
    {
        IsActive = false;
        AddIngredientToContainer(false, true);
        if (!HasGrains)
            UpdateToNextState(eIngredientObjectState.EXIT);
    }
}
