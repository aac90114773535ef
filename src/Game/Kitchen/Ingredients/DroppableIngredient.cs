/*
 * Rains particles whose lifetime is worked out so that they end at the target height. Init must
 * come before StartDropping, since it sets the fall time, the total time and the width. OnFrame
 * then runs the timer, starts a delayed sound and at the end stops the shower and notifies the
 * observers. Pausing holds both the particles and the timer.
 */
namespace Corvel.QZB;

/// <summary>A shower of pieces that falls exactly to the height where they land.</summary>
public class DroppableIngredient : Subject, IPausable
{
    public const string DROPPING_SFX_TAG = "DroppableIngredient";

    public List<Particles> m_ParticleSystems = [];
    public float velocity = 300;
    public SoundClip? m_DropSFX;
    public float m_DelaySFX;
    protected bool m_IsDropping;
    protected float m_DropTime;
    protected float m_Timer;
    float _fallTime;
    protected string m_IngredientTagSFX = "";
    PausableComponent? _pausableComponent;

    /// <summary>The first pieces are down.</summary>
    public virtual bool IsLanding => m_IsDropping && m_Timer >= _fallTime;

    protected override void OnWake() =>
        (m_IngredientTagSFX, _pausableComponent) = (Owner.Name + DROPPING_SFX_TAG, new PausableComponent(this));

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _pausableComponent?.Unregister();
        foreach (var pieces in m_ParticleSystems)
            pieces.Live?.Stop();
        // Emptied so that a later call finds no particles to touch.
        m_ParticleSystems = [];
    }

    public virtual void OnPause()
    {
        foreach (var pieces in m_ParticleSystems)
            pieces.Pause();
    }

    public virtual void OnResume()
    {
        // Only a running shower resumes; one not started or already stopped stays still.
        if (m_IsDropping)
            foreach (var pieces in m_ParticleSystems)
                pieces.Play();
    }

    public virtual void Init(Vector3 target, float width, Transform? parent)
    {
        // A fall of 600 units at velocity 300 takes 2 seconds.
        _fallTime = MathF.Abs(Transform.Position.Y - target.Y) / velocity;
        for (int i = 0; i < m_ParticleSystems.Count; i++)
        {
            var pieces = m_ParticleSystems[i];
            // Spreads the starts over one second: four systems begin at 0, 0.25, 0.5 and 0.75.
            pieces.StartDelay = (float)i / m_ParticleSystems.Count;
            pieces.Lifetime = _fallTime;
            pieces.Speed = velocity;
            // Any spread would let pieces end above or below the target.
            pieces.LifetimeSpread = 0;
            pieces.SpeedSpread = 0;
        }
        // Adds the first system's duration to the fall, so 2 seconds of fall and 3 of emission
        // make 5.
        m_DropTime = _fallTime + (m_ParticleSystems.Count > 0 ? m_ParticleSystems[0].Duration : 0);
        SetParticleSystemWidth(width);
    }

    protected virtual void SetParticleSystemWidth(float maxWidth)
    {
        // One piece's size is taken off so that the edges stay within the width, but the scale
        // never goes below 1. An empty list skips the loop and so never reads the first entry.
        foreach (var pieces in m_ParticleSystems)
            pieces.Transform.LocalScale = new Vector3(MathF.Max(1, maxWidth - m_ParticleSystems[0].Size), 1, 1);
    }

    public virtual void StartDropping()
    {
        foreach (var pieces in m_ParticleSystems)
            pieces.Play();
        m_Timer = 0;
        m_IsDropping = true;
        // A longer delay is left to OnFrame.
        if (m_DelaySFX <= 0)
            PlayDropSound();
    }

    protected void PlayDropSound() => this.StartLoop(m_IngredientTagSFX, m_DropSFX);

    public virtual void StopDropping()
    {
        foreach (var pieces in m_ParticleSystems)
            pieces.Stop();
        this.StopLoop(m_IngredientTagSFX, fadeOut: true);
        m_IsDropping = false;
    }

    protected virtual void OnDropCompleted()
    {
        // Stopped first, so that observers find it no longer dropping.
        StopDropping();
        NotifyObservers(null);
    }

    protected override void OnFrame()
    {
        if (!m_IsDropping || PauseManager.Instance.IsPaused)
            return;
        // Compared before and after the step, so the sound starts once, in the frame that crosses
        // the delay.
        bool wasSilent = m_Timer < m_DelaySFX;
        m_Timer += Time.Delta;
        if (wasSilent && m_Timer >= m_DelaySFX)
            PlayDropSound();
        if (m_Timer >= m_DropTime)
            OnDropCompleted();
    }
}
