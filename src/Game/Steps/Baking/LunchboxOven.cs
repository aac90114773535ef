/*
 * Starts smoke at a press of the button and stops it on Reset, before the base resets.
 */
namespace Corvel.QZB;

public class LunchboxOven : Oven
{
    public SmokeCreator? m_Smoke;

    protected override void OnButtonDown()
    {
        base.OnButtonDown();
        m_Smoke.Live?.Play();
    }

    public override void Reset()
    {
        m_Smoke.Live?.Stop();
        base.Reset();
    }
}
