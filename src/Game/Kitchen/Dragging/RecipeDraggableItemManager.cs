namespace Corvel;

public class RecipeDraggableItemManager : PieceDraggingManager<RecipeDraggableItem>;
