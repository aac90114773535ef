/*
 * Gives the plate display its ordered sushi places, and swaps the plate's sprite between numbered
 * and plain as places change.
 */
namespace Corvel;

public class SushiDisplay : PlateDisplay<SushiDisplayItem>
{
    const string Numbered = "SushiPlate";
    const string Plain = "SushiPlatePlain";

    /// <summary>
    /// PlateDisplay receives these through Places, in the order they are set here.
    /// </summary>
    [Authored]
    SushiDisplayItem[] _sushiOrderedAnchors = [];

    [Authored]
    CorvelSprite? _plate;

    public Renderer? Plate => _plate == null ? null : _plate.Get<Renderer>();
    protected override SushiDisplayItem[] Places => _sushiOrderedAnchors;

    /// <summary>Whoever eats from it later has no use for numbers.</summary>
    protected override void OnPlacesChanged(bool areAllTaken) => _plate.Live?.CurrentSprite = areAllTaken ? Plain : Numbered;
}
