/*
 * A dropdown that reads its current choice from Options, so Index must lie within them.
 */
namespace Corvel.UI;

public class CUIDropdown : WidgetDropdown, ICUIElement
{
    public string CurrentSelection => Options[Index];
}
