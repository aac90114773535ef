/*
 * Starts a `StoppableCoroutine` on a component and returns it, so that the caller can stop it.
 */
using System.Collections;

namespace Corvel.Pausing;

public static class RoutineExtensions
{
    public static StoppableCoroutine StartStoppableCoroutine(this Component self, IEnumerator enumerator, bool isPausable = true) =>
        new(self, enumerator, isPausable);
}
