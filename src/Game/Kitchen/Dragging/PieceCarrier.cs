namespace Corvel;

/// <summary>Carries a piece of a dish.</summary>
public abstract class PieceCarrier : ManyFingersDraggableItem
{
    /// <summary>Asked when it is let go: another piece may have taken the place below it only now.</summary>
    public FlatBox? LandedCollider => GetInsideZoneCollider();
}
