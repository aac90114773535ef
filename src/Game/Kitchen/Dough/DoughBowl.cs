using Corvel.QZB;

namespace Corvel;

/// <summary>The dough lies in it while it is kneaded, although it belongs to the dish.</summary>
public class DoughBowl : Bowl
{
    [Authored]
    Transform? _doughAnchor;

    Transform? _dough;
    Transform? _previousDoughParent;

    public void AnchorDough(Transform dough)
    {
        _dough = dough;
        _previousDoughParent = dough.Parent;
        if (_doughAnchor != null)
            dough.Owner.MoveUnder(_doughAnchor.Owner, keepWorld: false);
        dough.LocalPosition = default; // the second time it comes from where the first bowl left it
    }

    public Transform? UnanchorDough()
    {
        _dough.Live?.Owner.MoveUnder(_previousDoughParent?.Owner);
        return _dough;
    }
}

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
