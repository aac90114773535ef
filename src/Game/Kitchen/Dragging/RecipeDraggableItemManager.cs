/*
 * Ties PieceDraggingManager to RecipeDraggableItem and words its log warning.
 */
namespace Corvel;

public class RecipeDraggableItemManager : PieceDraggingManager<RecipeDraggableItem>
{
    protected override string PieceKind => "draggable";
}
