/*
 * Switches canvas widgets through the one WidgetEvents chosen at construction, which throws if
 * there is none. Clearing goes through a static call instead and leaves listening as it was.
 */
namespace Corvel.QZB.Inputs.Handlers;

/// <summary>Stops the widgets of canvases.</summary>
public sealed class EventSystemInputHandler : IInputHandler
{
    readonly WidgetEvents _eventSystem;

    public EventSystemInputHandler()
        : this(WidgetEvents.Current!) { }

    public EventSystemInputHandler(WidgetEvents eventSystem) =>
        _eventSystem = eventSystem == null ? throw new ArgumentNullException(nameof(eventSystem)) : eventSystem;

    public void ClearInput() => WidgetEvents.CancelPresses();

    public void SetInputEnabled(bool isEnabled) => _eventSystem.IsListening = isEnabled;
}
