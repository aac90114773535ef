/*
 * Offers two ways for routines to respect `PauseManager.IsPaused`: `WaitIfPaused` holds a routine
 * at the point that yields it, while `StoppableCoroutine` wraps a whole routine and checks before
 * each step.
 */
using System.Collections;

namespace Corvel.Pausing;

/// <summary>Yielded by a routine, holds it while the game is paused.</summary>
public sealed class WaitIfPaused : IEnumerator
{
    readonly bool _waitForEndOfFrame;
    Func<bool> _predicate = ShouldKeepWaiting;

    public WaitIfPaused(bool waitForEndOfFrame = false)
    {
        _waitForEndOfFrame = waitForEndOfFrame;
        Reset();
    }

    public object? Current => _waitForEndOfFrame ? Wait.EndOfFrame : null;

    public bool MoveNext() => _predicate();

    public void Reset() => _predicate = ShouldKeepWaiting;

    /// <summary>
    /// The first test keeps `Instance` from being touched when there is no manager; then nothing
    /// waits.
    /// </summary>
    static bool ShouldKeepWaiting() => !PauseManager.IsInstanceNull && PauseManager.Instance.IsPaused;
}

/// <summary>A routine that can be stopped from outside and stands still while the game is paused.</summary>
public sealed class StoppableCoroutine : IEnumerator
{
    readonly IEnumerator _enumerator;
    readonly bool _isPausable;
    bool _stop;

    public StoppableCoroutine(Component component, IEnumerator enumerator, bool isPausable = true)
    {
        _enumerator = enumerator;
        _isPausable = isPausable;
        // Has to follow the assignments, since the engine may take the first step during this
        // call.
        component.StartRoutine(this);
    }

    public object? Current => _enumerator.Current;

    /// <summary>
    /// Takes effect at the next `MoveNext`, even during a pause. `Reset` does not undo it.
    /// </summary>
    public void Stop() => _stop = true;

    public void Reset() => _enumerator.Reset();

    public bool MoveNext()
    {
        if (_stop)
            return false;
        // `&&` binds before `||`: a pausable routine reports true during a pause without
        // advancing, so `Current` stays what it was. With `_isPausable` false the manager is not
        // asked.
        return _isPausable && PauseManager.Instance.IsPaused || _enumerator.MoveNext();
    }
}

public static class RoutineExtensions
{
    public static StoppableCoroutine StartStoppableCoroutine(this Component self, IEnumerator enumerator, bool isPausable = true) =>
        new(self, enumerator, isPausable);
}
