namespace Corvel.QZB;

/// <summary>A hand carries the thing above, or a part of it, to where it belongs.</summary>
public class CarryingHintAnimation : HintAnimation
{
    IKnowsWay? _thing;
    CarryingHint? _hand;
    Vector3 _from;
    Vector3 _to;

    protected override void OnWake() => (_thing, IsOffered) = (GetInParents<IKnowsWay>(), true);

    /// <summary>As long as there is a way, and it may become another one.</summary>
    protected override bool IsWanted => IsOffered && _thing.HasWay(out _from, out _to);

    public override void ShowItems() => _hand ??= CarryingHint.MakeFor(Owner);

    public override void HideItems() => _hand.Live?.Hide();

    public override void UpdateAnimation() => _hand.Live?.Show(_from, _to, m_AnimTimer);
}
