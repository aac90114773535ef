/*
 * Marks WidgetMask as an ICUIElement and adds no behaviour.
 */
namespace Corvel.UI;

public class CUIRectMask2D : WidgetMask, ICUIElement;
