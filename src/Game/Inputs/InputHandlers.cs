/*
 * Puts different sources of input behind IInputHandler, so that a caller can clear or switch them
 * without knowing which they are. The composite passes calls on to its list, while the other two
 * act on canvas widgets and on scene touches. Clearing drops what is under way, and enabling or
 * disabling is a separate call.
 */
using Corvel.QZB.Inputs;

namespace Corvel.QZB.Inputs.Handlers
{
    public sealed class CompositeInputHandler : IInputHandler
    {
        readonly List<IInputHandler?> _handlers = [];

        public CompositeInputHandler() { }

        public CompositeInputHandler(IEnumerable<IInputHandler> handlers) =>
            _handlers.AddRange(handlers ?? throw new ArgumentNullException(nameof(handlers)));

        public void Add(IInputHandler handler) => _handlers.Add(handler ?? throw new ArgumentNullException(nameof(handler)));

        /// <summary>
        /// Takes out the first match only, so a handler added twice is still called once; one that
        /// isn't in the list is ignored.
        /// </summary>
        public void Remove(IInputHandler handler) => _handlers.Remove(handler ?? throw new ArgumentNullException(nameof(handler)));

        public void Clear() => _handlers.Clear();

        public void ClearInput()
        {
            // The list must not change while this runs, or the loop throws.
            foreach (var handler in _handlers)
                handler?.ClearInput();
        }

        public void SetInputEnabled(bool isEnabled)
        {
            foreach (var handler in _handlers)
                handler?.SetInputEnabled(isEnabled);
        }
    }

    /// <summary>Stops the widgets of canvases.</summary>
    public sealed class EventSystemInputHandler : IInputHandler
    {
        readonly WidgetEvents _eventSystem;

        /// <summary>
        /// Takes whichever WidgetEvents is current at this moment and keeps it; if there is none
        /// yet, construction throws.
        /// </summary>
        public EventSystemInputHandler()
            : this(WidgetEvents.Current!) { }

        public EventSystemInputHandler(WidgetEvents eventSystem) =>
            _eventSystem = eventSystem == null ? throw new ArgumentNullException(nameof(eventSystem)) : eventSystem;

        public void ClearInput() => WidgetEvents.CancelPresses();

        public void SetInputEnabled(bool isEnabled) => _eventSystem.IsListening = isEnabled;
    }
}

namespace Corvel.QZB.TouchInput
{
    /// <summary>Stops the scene's touches. Its own handler, which no object has, is the only one allowed meanwhile, so that nothing begins even if somebody else turns touches on.</summary>
    public sealed class TouchManagerInputHandler : IInputHandler
    {
        readonly TouchManager _touchManager;
        /// <summary>
        /// Kept for the whole life of this object, because the handler taken off the allowed list
        /// must be the same one that was put on it.
        /// </summary>
        readonly TouchHandler _touchHandler = new();

        public TouchManagerInputHandler()
            : this(TouchManager.Instance) { }

        public TouchManagerInputHandler(TouchManager touchManager) =>
            _touchManager = touchManager == null ? throw new ArgumentNullException(nameof(touchManager)) : touchManager;

        public void ClearInput() => _touchManager.CancelAllTouches();

        public void SetInputEnabled(bool isEnabled)
        {
            // Two barriers move together: the manager's own switch and the allowed list. Enabling
            // must undo both, for a handler left on the list would still keep other objects from
            // being touched.
            _touchManager.SetIsHandlingTouches(isEnabled);
            if (isEnabled)
                _touchManager.RemoveFromAllowableTouches(_touchHandler);
            else
                _touchManager.AddToAllowableTouches(_touchHandler);
        }
    }
}
