/*
 * Describes a button that can also be pressed and released from code.
 */
namespace Corvel.Platforms;

public interface IButton
{
    event Action? Pressed;
    event Action? Released;
    bool IsEnabled { get; set; }
    void Press();
    void Release();
}
