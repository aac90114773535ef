/*
 * Calls the listeners of a delegate one by one and logs what they throw, so a failure does not
 * keep the rest from being called. A null delegate has no listeners and nothing happens.
 */
namespace Corvel.Engine;

public static class Listeners
{
    /// <summary>Calls every listener, also behind one that fails.</summary>
    public static void InvokeEach(this Action? self)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(self))
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    public static void InvokeEach<T>(this Action<T>? self, T argument)
    {
        // Wrapping one listener at a time sends it through the overload without arguments, whose
        // try block then catches its error alone.
        foreach (var listener in Delegate.EnumerateInvocationList(self))
            InvokeEach(() => listener(argument));
    }

    public static void InvokeEach<T0, T1>(this Action<T0, T1>? self, T0 first, T1 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(self))
            InvokeEach(() => listener(first, second));
    }
}
