/*
 * Passes a bowl's liquid and solid ratios on to two separately authored volumes, without using the
 * average tint, and drops both references when the object is destroyed.
 */
namespace Corvel;

/// <summary>A liquid and a powder, each at its own level.</summary>
public class VolumeBowlContent : BowlContent
{
    [Authored]
    Volume? _liquidVolume;

    [Authored]
    Volume? _powderVolume;

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        _liquidVolume.Live?.Ratio = liquidRatio;
        _powderVolume.Live?.Ratio = solidRatio;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _liquidVolume = null;
        _powderVolume = null;
    }
}
