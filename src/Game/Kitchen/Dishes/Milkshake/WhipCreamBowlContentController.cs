/*
 * Drives the look of a bowl of cream from the mixing ratio. Each mixing action reads two optional
 * curves, one for the amount of liquid and one for the opacity of the overlay sprite; a missing
 * curve leaves its part alone.
 */
namespace Corvel;

/// <summary>Cream gets stiff: the liquid goes as the spoon works.</summary>
public class WhipCreamBowlContentController : LayerController
{
    [Authored]
    Curve? _liquidAnimationCurve;

    [Authored]
    Curve? _liquidOverlayAnimationCurve;

    [Authored]
    CorvelSprite? _sprite;

    Color _overlayColor = Color.White;

    protected override void OnStart()
    {
        base.OnStart();
        // Remembers the authored colour, since SetOverlayRatio later changes only its alpha.
        if (_sprite != null)
            _overlayColor = _sprite.Color;
    }

    public override void OnMixingAction(float ratio)
    {
        base.OnMixingAction(ratio);
        if (_liquidAnimationCurve is { } liquid)
            SetLiquidRatio(liquid.At(ratio));
        if (_liquidOverlayAnimationCurve is { } overlay)
            SetOverlayRatio(overlay.At(ratio));
    }

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        base.UpdateContentAverageTint(liquidRatio, solidRatio, averageTint);
        if (liquidRatio <= 0 && solidRatio <= 0)
            SetOverlayRatio(0); // emptied by a child who goes back
    }

    /// <summary>
    /// Does nothing unless the present content is a ScalableMixture.
    /// </summary>
    public void SetLiquidRatio(float ratio) => (CurrentBowlContent as ScalableMixture)?.ForceLiquidRatio(ratio);

    public void SetOverlayRatio(float ratio) => _sprite.Live?.Color = _overlayColor.WithAlpha(ratio);
}
