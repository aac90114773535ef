/*
 * Gives the oven a fan whose speed follows the heating: each rise in completion speeds it up, each
 * fall or finished step slows it down, and UpdateMeter turns it by that speed.
 */
namespace Corvel.QZB;

/// <summary>With a fan that spins up as it heats.</summary>
public class LunchboxImprovedOven : LunchboxOven
{
    public Transform? m_Fan;
    public float m_FanSpeedIncrementStep = 3;
    public float m_FanSpeedDecrementStep = 2;
    public float m_FanMaxSpeed = 40;
    public float m_FanMinSpeed;
    float _fanSpeed;

    /// <summary>
    /// The steps count per call, not per second. With the defaults, 14 increases reach the top
    /// speed, 13 * 3 = 39 and then 42 cut to 40, and 20 decreases bring it back to 0.
    /// </summary>
    void Spin(float change) => _fanSpeed = Numbers.Clamp(_fanSpeed + change, m_FanMinSpeed, m_FanMaxSpeed);

    protected override void IncreaseCompletion(float increase)
    {
        base.IncreaseCompletion(increase);
        Spin(m_FanSpeedIncrementStep);
    }

    protected override void DecreaseCompletion()
    {
        base.DecreaseCompletion();
        Spin(-m_FanSpeedDecrementStep);
    }

    protected override void FinishedStateBehaviour()
    {
        base.FinishedStateBehaviour();
        Spin(-m_FanSpeedDecrementStep);
    }

    protected override void UpdateMeter()
    {
        base.UpdateMeter();
        m_Fan.Live?.LocalAngle += _fanSpeed;
    }

    public override void Reset()
    {
        base.Reset();
        _fanSpeed = 0;
        m_Fan.Live?.LocalRotation = Quaternion.Identity;
    }
}
