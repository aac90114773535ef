namespace Corvel;

/// <summary>Carries a piece of a dish.</summary>
public abstract class PieceCarrier : ManyFingersDraggableItem
{
    FlatBox? _landedInCollider;

    /// <summary>Another piece may have filled the place below it only now; then it is the one that is open instead.</summary>
    public FlatBox? LandedCollider =>
        _landedInCollider is { IsDestroyed: false, Enabled: true } below && m_TargetZones.Contains(below) ? below : FirstFreeZone;

    /// <summary>It was let go where it has no place, and lies where it was taken.</summary>
    public event Action? BackToInitialPositionCompleted;

    protected override void OnItemDropInsideZone()
    {
        _landedInCollider = GetInsideZoneCollider();
        base.OnItemDropInsideZone();
    }

    protected override void OnItemDropOutsideZone()
    {
        var drop = Transform.Position;
        _landedInCollider = FreePlaces.Choose(m_TargetZones, drop, static zone => IsFree(zone) ? zone.Bounds.Center : null);
        if (_landedInCollider?.GetInParents<IDragToAnchorDisplay>()?.IsOnPlate(drop) == true)
            base.OnItemDropInsideZone();
        else
            base.OnItemDropOutsideZone();
    }

    protected override void OnBackToInitialPosition()
    {
        base.OnBackToInitialPosition();
        BackToInitialPositionCompleted?.Invoke();
    }
}
