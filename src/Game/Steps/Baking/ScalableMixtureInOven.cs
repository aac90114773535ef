/*
 * Passes the oven's rising and colouring on to the rising volume, which does the work; without one
 * the calls do nothing. CopyPowderVolumeToRisingVolume hands it the poured powder volume, whose
 * renderer may be hidden by that.
 */
namespace Corvel.QZB;

/// <summary>Batter in a mould that rises in the oven.</summary>
public class ScalableMixtureInOven : ScalableMixture
{
    public RisingPowderVolume? m_RisingPowderVolume;

    public virtual void CopyPowderVolumeToRisingVolume()
    {
        if (m_PowderVolume != null)
            m_RisingPowderVolume?.CopyFrom(m_PowderVolume);
    }

    public virtual void UpdateRising(float ratio) => m_RisingPowderVolume?.UpdateRising(ratio);

    public virtual void SetColor(Color newColor, float changeTime) => m_RisingPowderVolume?.SetColor(newColor, changeTime);

    public virtual void ResetColor() => m_RisingPowderVolume?.ResetColor();
}
