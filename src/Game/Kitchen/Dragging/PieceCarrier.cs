namespace Corvel;

/// <summary>Carries a piece of a dish.</summary>
public abstract class PieceCarrier : ManyFingersDraggableItem
{
    Action? _backToInitialPosition;
    public event Action BackToInitialPositionCompleted
    {
        add => _backToInitialPosition += value;
        remove => _backToInitialPosition -= value;
    }

    /// <summary>Asked when it is let go: another piece may have taken the place below it only now.</summary>
    public FlatBox? LandedCollider => GetInsideZoneCollider();

    protected override void OnBackToInitialPosition()
    {
        base.OnBackToInitialPosition();
        _backToInitialPosition?.Invoke();
    }
}
