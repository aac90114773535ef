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
    public FlatBox? LandedCollider => _landedInCollider;

    protected override void OnBackToInitialPosition()
    {
        base.OnBackToInitialPosition();
        _backToInitialPosition?.Invoke();
    }
}
