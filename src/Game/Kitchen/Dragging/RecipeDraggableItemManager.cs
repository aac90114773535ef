namespace Corvel;

/// <summary>For dishes whose pieces go to any free place, or one after the other.</summary>
public class RecipeDraggableItemManager : PieceDraggingManager<RecipeDraggableItem>
{
    Action<Transform>? _moveToTarget;
    Action<Transform, int>? _itemListUpdated;

    public event Action<Transform> OnMoveToTarget
    {
        add => _moveToTarget += value;
        remove => _moveToTarget -= value;
    }
    public event Action<Transform, int> OnItemListUpdated
    {
        add => _itemListUpdated += value;
        remove => _itemListUpdated -= value;
    }

    public void MovePiecesToManager(bool isSequential, List<Transform> pieces)
    {
        IsSequential = isSequential;
        Hang(pieces, "draggable");
    }

    /// <summary>As large as its place.</summary>
    protected override Vector3 SizeOnPlate(RecipeDraggableItem item) => Vector3.One;

    protected override void OnSentTo(Transform place) => _moveToTarget?.Invoke(place);

    protected override void OnArrived(Transform place, int piecesLeft) => _itemListUpdated?.Invoke(place, piecesLeft);
}
