/*
 * Stores the ramp of the cut bun and colours both halves with it, toasted once the step is over.
 */
using Corvel.QZB.Cookables;

namespace Corvel.QZB.Desserts;

/// <summary>Both halves take the look of the bun that was cut; what comes after that is done with a grilled one.</summary>
public class BurgerBunCutStep : BurgerStep
{
    [Authored]
    global::QZB.ColorRampSelector? _topBun;

    [Authored]
    CorvelSprite? _topBunDetails;

    [Authored]
    global::QZB.ColorRampSelector? _bottomBun;

    public int RampIndex { get; private set; }
    public string? TopBunDetailsSpriteName =>
        _topBunDetails is { IsDestroyed: false, Owner.Active: true } details ? details.CurrentSprite : null;

    public void SetBunVisuals(int colorRampIndex, string? topBunDetailsSpriteName)
    {
        RampIndex = colorRampIndex;
        Colour(colorRampIndex);
        if (_topBunDetails == null)
            return;
        _topBunDetails.CurrentSprite = topBunDetailsSpriteName;
        // A bun without details gets null, which hides the sprite; TopBunDetailsSpriteName then
        // gives null as well.
        _topBunDetails.Owner.Active = topBunDetailsSpriteName is not null;
    }

    public override void OnBegin()
    {
        base.OnBegin();
        Colour(RampIndex);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        // The toasted ramp is only shown, not stored. RampIndex stays that of the untoasted bun,
        // so OnBegin can bring it back and repeating the step does not add the offset twice.
        Colour(RampIndex + CookableBun.ToastedNeighbour);
    }

    void Colour(int rampIndex)
    {
        _topBun.Live?.Select(rampIndex);
        _bottomBun.Live?.Select(rampIndex);
    }
}
