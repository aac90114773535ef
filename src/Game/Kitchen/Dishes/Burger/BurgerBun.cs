/*
 * Reads the look of a top bun from its parts: ramp 0 without a selector, and no details name while
 * that sprite is missing, destroyed or disabled.
 */
namespace Corvel.QZB;

/// <summary>How the burger's top bun looks.</summary>
public class BurgerBun : Component
{
    [Authored]
    global::QZB.ColorRampSelector? _topBun;

    [Authored]
    CorvelSprite? _topBunDetails;

    public int BunColorRamp => _topBun == null ? 0 : _topBun.RampIndex;
    public CorvelSprite? TopBunDetails => _topBunDetails;
    public string? TopBunDetailsSpriteName =>
        _topBunDetails is { IsDestroyed: false, Enabled: true } details ? details.CurrentSprite : null;
}
