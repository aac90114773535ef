namespace Corvel.QZB;

/// <summary>A stream of grains while the tool shakes.</summary>
public class ParticleAnimation : TippingAnimation
{
    const string PouringTag = "PouringLiquid";
    public Particles? m_Particles;
    public SoundClip? m_AddAnimationSFXStart;
    public SoundClip? m_AddAnimationSFXLoop;
    public SoundClip? m_AddAnimationSFXEnd;

    [Authored]
    bool _flipScale;

    static Bowl? BowlOfStep => RecipeManager.Instance.TryGetCurrentStepBowl(out var bowl) ? bowl : null;

    public override void StopAnimation()
    {
        StopParticles();
        base.StopAnimation();
    }

    void StopParticles()
    {
        if (m_Particles == null)
            return;
        m_Particles.Emitting = false;
        m_Particles.Stop();
    }

    protected override void OnAddAnimationStarted()
    {
        base.OnAddAnimationStarted();
        if (m_Particles == null)
            return;
        if (_flipScale && BowlOfStep is { } bowl && bowl.Transform.Position.X > Transform.Position.X)
            m_Particles.Transform.LocalScale = m_Particles.Transform.LocalScale.WithX(-1);
        LetStreamLand();
        m_Particles.Emitting = true;
        m_Particles.Play();
        this.StartLoop(PouringTag, m_AddAnimationSFXStart, m_AddAnimationSFXLoop, m_AddAnimationSFXEnd);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_CurrentState == eAddIngredientState.ADDING && !PauseManager.Instance.IsPaused)
            LetStreamLand();
    }

    /// <summary>It ends on what is in the bowl, however high that has risen.</summary>
    void LetStreamLand()
    {
        if (m_Bowl?.BowlContentController?.LandingHeight is { } ground)
            m_Particles.Live?.LandOn(ground);
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        StopParticles();
        this.StopLoop(PouringTag);
    }

    protected virtual Vector3 GetLowestPointInBowl() =>
        BowlOfStep?.BowlContentController?.CurrentBowlContent?.GetBottomPosition() ?? default;

    /// <summary>Lets grains live until they reach the bottom of the bowl.</summary>
    public virtual void CalculateParticleLifeTime()
    {
        if (m_Particles == null || GetLowestPointInBowl() is var low && low == default)
            return;
        float height = MathF.Abs(m_Particles.Transform.Position.Y - low.Y);
        float pull = m_Particles.Gravity * World.GravityY;
        if (pull == 0)
            return;
        float life = MathF.Abs(MathF.Sqrt(MathF.Abs(m_Particles.Speed + 2 * pull * height)) / pull);
        foreach (var particles in m_Particles.GetAllInChildren<Particles>(true))
            particles.Lifetime = life;
    }
}
