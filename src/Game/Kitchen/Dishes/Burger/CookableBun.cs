/*
 * Colours a bun by choosing entries on a colour ramp. SetupSprites picks the raw and the toasted
 * entry and shows or hides the details on the top half; burning recolours the raw sprites, and a
 * reset brings back the remembered entry.
 */
namespace Corvel.QZB.Cookables;

/// <summary>Both halves of a bun in their own colour, which has a toasted neighbour on the strip.</summary>
public class CookableBun : Cookable
{
    public const int ToastedNeighbour = 4;

    [Authored]
    List<global::QZB.ColorRampSelector> _rawColorRampedSprites = [];

    [Authored]
    List<global::QZB.ColorRampSelector> _cookedColorRampedSprites = [];

    [Authored]
    int _cookedColorRampIndexOffset = ToastedNeighbour;

    [Authored]
    int _burnedColorRampIndex = -1;

    [Authored]
    CorvelSprite? _topBunDetails;

    bool _hasTopBunDetails;
    /// <summary>
    /// Kept because burning selects another entry on the raw sprites, and ResetSprites needs the
    /// first one again.
    /// </summary>
    int _rampIndex;

    static void Select(List<global::QZB.ColorRampSelector> sprites, int rampIndex)
    {
        foreach (var sprite in sprites)
            sprite.Select(rampIndex);
    }

    void ShowDetails(bool visible) => _topBunDetails.Live?.Owner.Active = visible;

    public void SetupSprites(int rampIndex, string? bunDetailsSpriteName)
    {
        _rampIndex = rampIndex;
        // With the usual offset, a bun at entry 2 is toasted at entry 6.
        Select(_cookedColorRampedSprites, rampIndex + _cookedColorRampIndexOffset);
        Select(_rawColorRampedSprites, rampIndex);
        _hasTopBunDetails = bunDetailsSpriteName is not null;
        if (_hasTopBunDetails && _topBunDetails != null)
            _topBunDetails.CurrentSprite = bunDetailsSpriteName;
        ShowDetails(_hasTopBunDetails);
    }

    protected override void ResetSprites()
    {
        base.ResetSprites();
        Select(_rawColorRampedSprites, _rampIndex);
        // A bun set up without details must not gain them by a reset.
        if (_hasTopBunDetails)
            ShowDetails(true);
    }

    protected override void OnItemBurned()
    {
        base.OnItemBurned();
        // A negative index, as by default, means that burning leaves the raw sprites' entry alone.
        if (_burnedColorRampIndex >= 0)
            Select(_rawColorRampedSprites, _burnedColorRampIndex);
        ShowDetails(false);
    }
}
