namespace Corvel.QZB;

/// <summary>The next button breathes. One that has something to say says it after a quiet time.</summary>
public class BakingPulseNextButtonAnimation : Help
{
    public const float PULSE_SIN_VELOCITY = 5;
    public const float DEFAULT_VO_DELAY = 10;
    public Vector3 PULSE_SCALE = new(0.05f, 0.05f, 0.05f);
    public Vector3 m_InitialScale = Vector3.One;
    readonly Reminder _reminder = new();
    bool _isPrompting;

    protected override float FirstWait => 0;

    protected override void OnWake()
    {
        IsOffered = true;
        ResumePrompt();
    }

    protected override void Appear() { }

    protected override void Disappear() => Transform.LocalScale = m_InitialScale;

    protected override void Move(float time) => Transform.LocalScale = m_InitialScale + PULSE_SCALE * MathF.Sin(time * PULSE_SIN_VELOCITY);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!_isPrompting || PauseManager.Instance.IsPaused)
            return;
        if (!BakingVOController.Instance.CanPlayVO)
            _reminder.BeginAnew();
        else if (_reminder.IsDue(DEFAULT_VO_DELAY, true))
            PlayCustomVO();
    }

    public virtual void PausePrompt() => _isPrompting = false;

    public virtual void ResumePrompt()
    {
        _isPrompting = true;
        _reminder.BeginAnew();
    }

    /// <summary>A button that has something to say says it here.</summary>
    protected virtual void PlayCustomVO() { }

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
}
