using System.Collections;

namespace Corvel.Pausing;

/// <summary>A routine that can be stopped from outside and stands still while the game is paused.</summary>
public sealed class StoppableCoroutine : IEnumerator, IDisposable
{
    readonly IEnumerator _enumerator;
    readonly bool _isPausable;
    bool _stop;

    public StoppableCoroutine(Component component, IEnumerator enumerator, bool isPausable = true)
    {
        _enumerator = enumerator;
        _isPausable = isPausable;
        component.StartRoutine(this);
    }

    public object? Current => _enumerator.Current;

    public void Stop() => _stop = true;

    public void Reset() => _enumerator.Reset();

    public bool MoveNext()
    {
        if (_stop)
        {
            Dispose();
            return false;
        }
        return _isPausable && PauseManager.Instance.IsPaused || _enumerator.MoveNext();
    }

    /// <summary>Runs the `finally` blocks of what was cut short.</summary>
    public void Dispose() => (_enumerator as IDisposable)?.Dispose();
}
