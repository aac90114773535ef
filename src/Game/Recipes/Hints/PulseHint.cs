namespace Corvel.QZB;

/// <summary>Beats from whatever size the thing has by now.</summary>
public class PulseHint : BakingPulseHint
{
    public override void StartPulsing(bool forcePulsing, bool withDelay)
    {
        InitialScale = Transform.LocalScale;
        base.StartPulsing(forcePulsing, withDelay);
    }
}
