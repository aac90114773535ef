/*
 * Marks LayoutSize as an ICUIElement; CUIExpandableLayoutElement builds on it.
 */
namespace Corvel.UI;

public class CUILayoutElement : LayoutSize, ICUIElement;
