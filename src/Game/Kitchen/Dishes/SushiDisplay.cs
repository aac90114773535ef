namespace Corvel;

public class SushiDisplay : PlateDisplay<SushiDisplayItem>
{
    [Authored]
    SushiDisplayItem[] _sushiOrderedAnchors = [];
    protected override SushiDisplayItem[] Places => _sushiOrderedAnchors;
}
