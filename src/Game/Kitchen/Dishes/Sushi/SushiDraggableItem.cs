/*
 * Gives SushiDraggableItemManager its own carrier type, with PieceCarrier's behaviour.
 */
namespace Corvel;

public class SushiDraggableItem : PieceCarrier;
