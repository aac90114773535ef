namespace Corvel;

/// <summary>The liquid goes into the dough.</summary>
public class DoughBowlContentController : LayerController
{
    public IMixingHandler? Mixable { get; set; }

    public override void OnMixingAction(float ratio)
    {
        base.OnMixingAction(ratio);
        Mixable?.OnMixed(ratio);
        SetLiquidRatio(1 - ratio);
    }

    public void SetLiquidRatio(float ratio) => (CurrentBowlContent as ScalableMixture)?.ForceLiquidRatio(ratio);

    public void ResetMixing()
    {
        Mixable?.Reset();
        SetLiquidRatio(1);
    }
}
