/*
 * Lets several callers lock input independently: InputService notes each lock's name in a
 * semaphore and drives its handlers through a composite. The first lock turns them off, and they
 * come back on when the last name is released.
 */
using Corvel.QZB.Inputs.Handlers;
using Corvel.QZB.Semaphores;

namespace Corvel.QZB.Inputs;

/// <summary>Keeps the child's fingers off while something must not be disturbed. Whoever locks gives a name, and input is back when all names are released.</summary>
public interface IInputService
{
    void AddHandler(IInputHandler handler);
    void ClearInput();
    void SetInputEnabled(bool isEnabled, string lockerID, bool clearInputs = true);
}

public interface IInputHandler
{
    void ClearInput();
    void SetInputEnabled(bool isEnabled);
}

public sealed class InputService : IInputService
{
    readonly BinarySemaphore<string> _enableSemaphore = new();
    readonly CompositeInputHandler _inputHandlers = new();

    public void AddHandler(IInputHandler handler) => _inputHandlers.Add(handler);

    public void ClearInput() => _inputHandlers.ClearInput();

    public void SetInputEnabled(bool isEnabled, string lockID, bool clearInputs = true)
    {
        ArgumentNullException.ThrowIfNull(lockID);
        if (!isEnabled)
        {
            // Clears before the lock is taken and the handlers are switched off; a caller can pass
            // false to leave current input alone.
            if (clearInputs)
                ClearInput();
            // Names are held as a set: locking twice as "a" needs one release, while "a" and "b"
            // need one each.
            _enableSemaphore.Acquire(lockID);
            _inputHandlers.SetInputEnabled(false);
            return;
        }
        _enableSemaphore.Release(lockID);
        if (_enableSemaphore.LockCount == 0)
            _inputHandlers.SetInputEnabled(true);
        else
            Log.Info("Touches locked by:\n" + _enableSemaphore);
    }
}
