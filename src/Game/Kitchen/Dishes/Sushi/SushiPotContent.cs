/*
 * Offers SushiPot separate selectors for rice and water; either can be null, and SushiPot allows
 * for that.
 */
using QZB;

namespace Corvel;

public class SushiPotContent : VolumeBowlContent
{
    [Authored]
    ColorRampSelector? _riceColorRampSelector;

    [Authored]
    ColorRampSelector? _waterColorRampSelector;
    public ColorRampSelector? RiceColorRampSelector => _riceColorRampSelector;
    public ColorRampSelector? WaterColorRampSelector => _waterColorRampSelector;
}
