namespace Corvel.QZB;

/// <summary>The next button breathes, and says so after a while.</summary>
public class BakingPulseNextButtonAnimation : Component
{
    public const float PULSE_SIN_VELOCITY = 5;
    public const float DEFAULT_VO_DELAY = 10;
    public Vector3 PULSE_SCALE = new(0.05f, 0.05f, 0.05f);
    protected bool m_IsPulsing;
    public Vector3 m_InitialScale = Vector3.One;
    float m_CurrentPulseVelocity;
    float m_CurrentTimeRemainingToPlayVO;

    protected override void OnStart()
    {
        m_CurrentTimeRemainingToPlayVO = DEFAULT_VO_DELAY;
        StartPulsing();
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if (m_IsPulsing)
        {
            m_CurrentPulseVelocity += Time.Delta;
            Transform.LocalScale = m_InitialScale + PULSE_SCALE * MathF.Sin(m_CurrentPulseVelocity * PULSE_SIN_VELOCITY);
        }
        if (m_CurrentTimeRemainingToPlayVO <= 0)
            return;
        if (!BakingVOController.Instance.CanPlayVO)
            m_CurrentTimeRemainingToPlayVO = DEFAULT_VO_DELAY;
        else if ((m_CurrentTimeRemainingToPlayVO -= Time.Delta) <= 0)
        {
            m_CurrentTimeRemainingToPlayVO = DEFAULT_VO_DELAY;
            PlayCustomVO();
        }
    }

    protected override void OnDestroyed()
    {
        m_IsPulsing = false;
        PausePrompt();
    }

    public virtual void StartPulsing()
    {
        m_CurrentPulseVelocity = 0;
        m_IsPulsing = true;
    }

    public virtual void StopPulsing()
    {
        m_IsPulsing = false;
        Transform.LocalScale = m_InitialScale;
    }

    public virtual void PausePrompt() => m_CurrentTimeRemainingToPlayVO = 0;

    public virtual void ResumePrompt() => m_CurrentTimeRemainingToPlayVO = DEFAULT_VO_DELAY;

    public virtual void PlayCustomVO() { }
}
