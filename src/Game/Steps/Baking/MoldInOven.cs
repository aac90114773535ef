/*
 * Holds the batter that rises during baking and passes height and colour on to it. Calls do
 * nothing to the picture while the bowl's content is not a ScalableMixtureInOven.
 */
namespace Corvel.QZB;

/// <summary>Its batter rises in the oven and never sinks back.</summary>
public class MoldInOven : Bowl
{
    public Color m_DefaultColor = Color.White;
    public bool m_UseDefaultColor;
    float m_CurrentRatio;

    ScalableMixtureInOven? Batter => BowlContentController?.CurrentBowlContent as ScalableMixtureInOven;

    public override void Reset()
    {
        base.Reset();
        m_CurrentRatio = 0;
        Batter?.UpdateRising(0);
    }

    public override void CopyContentFrom(Bowl fromBowl)
    {
        base.CopyContentFrom(fromBowl);
        Batter?.CopyPowderVolumeToRisingVolume();
    }

    /// <summary>
    /// The default colour counts just while no food colouring is in the bowl.
    /// </summary>
    public override Color GetAverageTint() => m_UseDefaultColor && m_FoodColoring.Count == 0 ? m_DefaultColor : base.GetAverageTint();

    public virtual void UpdateRise(float ratio)
    {
        // Keeps the highest ratio: after 0.6, a 0.4 is ignored until Reset sets it back to 0.
        if (ratio <= m_CurrentRatio)
            return;
        m_CurrentRatio = ratio;
        Batter?.UpdateRising(ratio);
    }

    public virtual void SetColor(Color newColor, float changeTime) => Batter?.SetColor(newColor, changeTime);

    public virtual void ResetColor() => Batter?.ResetColor();
}
