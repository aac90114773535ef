namespace Corvel;

/// <summary>The plate of the slices, with a number at each place.</summary>
public class SushiDisplay : PlateDisplay<SushiDisplayItem>
{
    const string Numbered = "SushiPlate";
    const string Plain = "SushiPlatePlain";

    [Authored]
    SushiDisplayItem[] _sushiOrderedAnchors = [];

    [Authored]
    CorvelSprite? _plate;

    protected override SushiDisplayItem[] Places => _sushiOrderedAnchors;

    public override void StartHintDisplay()
    {
        base.StartHintDisplay();
        _plate.Live?.CurrentSprite = Numbered;
    }

    /// <summary>Whoever eats from it later has no use for numbers.</summary>
    public override void HideHints()
    {
        base.HideHints();
        _plate.Live?.CurrentSprite = Plain;
    }
}
