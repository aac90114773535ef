namespace Corvel.QZB;

/// <summary>The next button breathes for a while when nobody has touched anything for long.</summary>
public class PulseNextButtonAnimationOnInterval : BakingPulseNextButtonAnimation
{
    public const float DEFAULT_INTERVAL = 10;
    public const float DEFAULT_PULSE_LENGTH = 2;
    const float AtRest = 0.01f;

    public SoundClip? m_PulsingSFX;
    public float m_TimeBetweenPulses = DEFAULT_INTERVAL;
    public float m_PulseLength = DEFAULT_PULSE_LENGTH;
    float m_InactivityTimer;
    float m_PulseTimer;

    protected override void OnStart()
    {
        if (TouchManager.IsInstanceNull)
            return;
        TouchManager.Instance.OnTouchBegan += OnTouchReceived;
        TouchManager.Instance.OnTouchMoved += OnTouchReceived;
    }

    protected override void OnDestroyed()
    {
        if (!TouchManager.IsInstanceNull)
        {
            TouchManager.Instance.OnTouchBegan -= OnTouchReceived;
            TouchManager.Instance.OnTouchMoved -= OnTouchReceived;
        }
        base.OnDestroyed();
    }

    public void OnTouchReceived(TouchEvent touchEvent) => Reset();

    /// <summary>A hidden button begins anew when it is shown.</summary>
    protected override void OnDisabled() => Reset();

    public virtual void Reset()
    {
        StopPulsing();
        m_InactivityTimer = 0;
        m_PulseTimer = 0;
    }

    public override void StartPulsing()
    {
        base.StartPulsing();
        if (m_PulsingSFX != null)
            AudioManager.Instance?.PlaySFX(m_PulsingSFX);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused)
            return;
        if (!m_IsPulsing)
        {
            if (Hand.IsBusy || (m_InactivityTimer += Time.Delta) < m_TimeBetweenPulses)
                return;
            m_InactivityTimer = 0;
            StartPulsing();
        }
        else if ((m_PulseTimer += Time.Delta) >= m_PulseLength && Vector3.Distance(Transform.LocalScale, m_InitialScale) <= AtRest)
        {
            StopPulsing();
            m_PulseTimer = 0;
        }
    }
}
