namespace Corvel.QZB;

/// <summary>The next button breathes for a while when nobody has touched anything for long.</summary>
public class PulseNextButtonAnimationOnInterval : BakingPulseNextButtonAnimation
{
    public const float DEFAULT_INTERVAL = 10;
    public const float DEFAULT_PULSE_LENGTH = 2;
    const float HalfBreath = MathF.PI / PULSE_SIN_VELOCITY;

    public SoundClip? m_PulsingSFX;
    public float m_TimeBetweenPulses = DEFAULT_INTERVAL;
    public float m_PulseLength = DEFAULT_PULSE_LENGTH;

    protected override float FirstWait => m_TimeBetweenPulses;

    /// <summary>Until it has its own size again.</summary>
    protected override float ShownTime => MathF.Ceiling(m_PulseLength / HalfBreath) * HalfBreath;

    protected override float TimeBetween => m_TimeBetweenPulses;

    public virtual void Reset() => BeginAnew();

    protected override void Appear() => AudioManager.Instance?.PlaySFX(m_PulsingSFX);
}
