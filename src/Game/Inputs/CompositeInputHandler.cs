/*
 * Lets several input handlers be driven as one by passing each call on to them in the order they
 * were added. It keeps no on or off state, so a handler added later isn't told of earlier calls.
 */
namespace Corvel.QZB.Inputs.Handlers;

public sealed class CompositeInputHandler : IInputHandler
{
    readonly List<IInputHandler?> _handlers = [];

    public CompositeInputHandler() { }

    public CompositeInputHandler(IEnumerable<IInputHandler> handlers) =>
        _handlers.AddRange(handlers ?? throw new ArgumentNullException(nameof(handlers)));

    public void Add(IInputHandler handler) => _handlers.Add(handler ?? throw new ArgumentNullException(nameof(handler)));

    public void Remove(IInputHandler handler) => _handlers.Remove(handler ?? throw new ArgumentNullException(nameof(handler)));

    public void Clear() => _handlers.Clear();

    public void ClearInput()
    {
        // Handlers mustn't add or remove others during this call, since changing the list makes
        // the loop throw.
        foreach (var handler in _handlers)
            handler?.ClearInput();
    }

    public void SetInputEnabled(bool isEnabled)
    {
        foreach (var handler in _handlers)
            handler?.SetInputEnabled(isEnabled);
    }
}
