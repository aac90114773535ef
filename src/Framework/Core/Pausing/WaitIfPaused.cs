using System.Collections;

namespace Corvel.Pausing;

/// <summary>Yielded by a routine, holds it while the game is paused.</summary>
public sealed class WaitIfPaused(bool waitForEndOfFrame = false) : IEnumerator
{
    public object? Current => waitForEndOfFrame ? Wait.EndOfFrame : null;

    public bool MoveNext() => PauseManager.Present is { IsPaused: true };

    public void Reset() { }
}
