/*
 * Lists the window modes; GenericDisplay compares them by order.
 */
namespace Corvel.Hardware.Screens;

public enum FullScreenMode
{
    Exclusive,
    Borderless,
    Maximized,
    Windowed,
}
