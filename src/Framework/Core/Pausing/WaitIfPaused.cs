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

    static bool ShouldKeepWaiting() => !PauseManager.IsInstanceNull && PauseManager.Instance.IsPaused;
}
