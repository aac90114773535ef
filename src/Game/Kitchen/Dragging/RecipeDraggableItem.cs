/*
 * Adds nothing to PieceCarrier but a type of its own.
 */
namespace Corvel;

public class RecipeDraggableItem : PieceCarrier;
