/*
 * Runs callbacks and logs what they throw instead of passing it to the caller. Both `RunAll`
 * methods split a multicast delegate and hand its listeners to `Run` one by one, so one that
 * throws does not silence those after it.
 */
namespace Corvel.Advertising;

/// <summary>Calls others so that their faults stay theirs: a promotion that was begun is always ended.</summary>
static class Guard
{
    public static void Run(Action call)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    public static void Run<T>(Action<T> call, T argument)
    {
        try
        {
            call(argument);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    public static void RunAll(Action? listeners)
    {
        // A null delegate enumerates as empty, so having no listeners needs no check.
        foreach (Action listener in Delegate.EnumerateInvocationList(listeners))
            Run(listener);
    }

    public static void RunAll<T1, T2>(Action<T1, T2>? listeners, T1 first, T2 second)
    {
        foreach (Action<T1, T2> listener in Delegate.EnumerateInvocationList(listeners))
            Run(() => listener(first, second));
    }
}
