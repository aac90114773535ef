namespace Corvel.QZB.Desserts;

/// <summary>Both halves take the look of the bun that was cut.</summary>
public class BurgerBunCutStep : BurgerStep
{
    [Authored]
    global::QZB.ColorRampSelector? _topBun;

    [Authored]
    CorvelSprite? _topBunDetails;

    [Authored]
    global::QZB.ColorRampSelector? _bottomBun;

    public int RampIndex => _topBun == null ? 0 : _topBun.RampIndex;
    public string? TopBunDetailsSpriteName =>
        _topBunDetails is { IsDestroyed: false, Owner.Active: true } details ? details.CurrentSprite : null;

    public void SetBunVisuals(int colorRampIndex, string? topBunDetailsSpriteName)
    {
        _topBun.Live?.Select(colorRampIndex);
        _bottomBun.Live?.Select(colorRampIndex);
        if (_topBunDetails == null)
            return;
        _topBunDetails.CurrentSprite = topBunDetailsSpriteName;
        _topBunDetails.Owner.Active = topBunDetailsSpriteName is not null;
    }
}
