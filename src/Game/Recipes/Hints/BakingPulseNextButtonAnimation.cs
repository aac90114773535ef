namespace Corvel.QZB;

/// <summary>The next button breathes, and says so after a while.</summary>
public class BakingPulseNextButtonAnimation : Help
{
    public const float PULSE_SIN_VELOCITY = 5;
    public const float DEFAULT_VO_DELAY = 10;
    public Vector3 PULSE_SCALE = new(0.05f, 0.05f, 0.05f);
    public Vector3 m_InitialScale = Vector3.One;
    Hesitation _silence;
    bool _mayPrompt = true;

    protected override float FirstWait => 0;

    protected override void OnWake() => IsOffered = true;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused || _silence.Measure(_mayPrompt && BakingVOController.Instance.CanPlayVO) < DEFAULT_VO_DELAY)
            return;
        _silence = default;
        PlayCustomVO();
    }

    protected override void Appear() { }

    protected override void Disappear() => Transform.LocalScale = m_InitialScale;

    protected override void Move(float time) => Transform.LocalScale = m_InitialScale + PULSE_SCALE * MathF.Sin(time * PULSE_SIN_VELOCITY);

    public virtual void StartPulsing()
    {
        IsOffered = true;
        BeginAnew();
    }

    public virtual void StopPulsing()
    {
        IsOffered = false;
        BeginAnew();
    }

    public virtual void PausePrompt() => _mayPrompt = false;

    public virtual void ResumePrompt() => _mayPrompt = true;

    public virtual void PlayCustomVO() { }
}
