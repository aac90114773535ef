namespace Corvel.QZB;

/// <summary>The next button breathes.</summary>
public class BakingPulseNextButtonAnimation : Help
{
    public const float PULSE_SIN_VELOCITY = 5;
    public Vector3 PULSE_SCALE = new(0.05f, 0.05f, 0.05f);
    public Vector3 m_InitialScale = Vector3.One;

    protected override float FirstWait => 0;

    protected override void OnWake() => IsOffered = true;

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
}
