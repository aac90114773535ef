/*
 * Takes the whole ratio for size and height alike, so each update already gives the full pose and
 * settling needs nothing more.
 */
namespace Corvel.QZB;

/// <summary>Widens and rises at once.</summary>
public class VolumeMixingBowl : Volume
{
    protected override void UpdateRatio()
    {
        if (!IsPlaced)
            return;
        m_Volume!.LocalScale = Vector3.Lerp(Start!.LocalScale, m_Full!.LocalScale, Ratio);
        m_Volume.Position = Vector3.Lerp(Start.Position, m_Full.Position, Ratio);
    }

    public override void Settle() => UpdateRatio();
}
