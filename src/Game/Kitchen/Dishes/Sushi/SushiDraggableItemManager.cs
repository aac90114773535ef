namespace Corvel;

/// <summary>For the slices of a roll.</summary>
public class SushiDraggableItemManager : PieceDraggingManager<SushiDraggableItem>
{
    protected override string PieceKind => "sushi";

    /// <summary>Nothing more is to be done with it.</summary>
    protected override void OnArrived(Transform place) => place.GetInChildren<SushiPiece>(true)?.FadeHighlight();
}
