/*
 * Marks WidgetScroll as an ICUIElement; CUIAutoScroller searches for this type.
 */
namespace Corvel.UI;

public class CUIScrollRect : WidgetScroll, ICUIElement;
