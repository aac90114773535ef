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
