namespace Corvel;

/// <summary>For the slices of a roll.</summary>
public class SushiDraggableItemManager : PieceDraggingManager<SushiDraggableItem>
{
    Action<int>? _onItemListUpdated;
    public event Action<int> OnItemListUpdated
    {
        add => _onItemListUpdated += value;
        remove => _onItemListUpdated -= value;
    }

    public void MovePiecesToManager(SushiPiece[] pieces) => Hang(Array.ConvertAll(pieces, static p => p.Transform), "sushi");

    protected override void OnArrived(Transform place, int piecesLeft)
    {
        place.GetInChildren<SushiPiece>(true)?.SetHighlightSprite(false); // nothing more is to be done with it
        _onItemListUpdated?.Invoke(piecesLeft);
    }
}
