/*
 * Adjusts the icon of certain tools after the usual setup, using a table from tool name to local
 * position and scale.
 */
namespace Corvel.QZB;

/// <summary>Some tools sit better in the round window when they are moved or sized a little.</summary>
public class CustomApplianceButton : ApplianceButton
{
    const float InFront = -0.02f;
    static readonly Dictionary<string, (Vector3 At, Vector3 Scale)> s_icons = new()
    {
        ["BasicOven"] = (new Vector3(0, 0, InFront), Vector3.One),
        ["BasicFreezer"] = (new Vector3(-5, -5, InFront), new Vector3(1.2f, 1.2f, 1)),
        ["IcingBag"] = (new Vector3(0, 0, InFront), Vector3.One),
        ["ManualBlender"] = (new Vector3(10, 28, InFront), new Vector3(0.75f, 0.75f, 1)),
        ["ManualBlenderSoup"] = (new Vector3(10, 28, InFront), new Vector3(0.75f, 0.75f, 1)),
        ["RegularKnife"] = (new Vector3(0, 0, InFront), Vector3.One),
        ["WoodenSpoon"] = (new Vector3(0, 0, InFront), Vector3.One),
    };

    public override void Init(string applianceType)
    {
        // The base stores the name and switches the sprite first; the table then has the last word
        // on placement.
        base.Init(applianceType);
        // A name not in the table keeps its authored placement. "BasicFreezer" moves to (-5, -5)
        // and grows to 1.2, while "RegularKnife" is centred at its plain size.
        if (m_ApplianceIcon != null && s_icons.TryGetValue(applianceType, out var icon))
            (m_ApplianceIcon.Transform.LocalPosition, m_ApplianceIcon.Transform.LocalScale) = icon;
    }
}
