/*
 * Takes its colour through OverrideApplyColor, which must write the name into ItemID first,
 * because ApplyColor finds the palette by that and not by its argument.
 */
namespace Corvel.QZB;

/// <summary>Shows a colour that somebody else names.</summary>
public class ChallengeColorApplier : ColorScrollDataItem
{
    public bool m_ForceScaleToOne;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_ForceScaleToOne)
            ToBeDisplayed.Live?.Transform.LocalScale = Vector3.One;
    }

    public virtual void OverrideApplyColor(string color)
    {
        ItemID = color;
        ApplyColor(color);
    }
}
