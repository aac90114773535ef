namespace Corvel.Engine;

/// <summary>Calls what may fail: its error is logged with the object's name, and the caller goes on.</summary>
public static class Guarded
{
    /// <returns>Whether it went well.</returns>
    public static bool Call(Action? call, object? about = null)
    {
        try
        {
            call?.Invoke();
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e, about as EngineObject);
            return false;
        }
    }

    /// <summary>With a static lambda it leaves no garbage.</summary>
    public static void Call<T>(T about, Action<T> call)
    {
        try
        {
            call(about);
        }
        catch (Exception e)
        {
            Log.Exception(e, about as EngineObject);
        }
    }

    /// <summary>Calls every listener, also behind one that fails.</summary>
    public static void InvokeEach(this Action? self)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(self))
            Call(listener);
    }

    public static void InvokeEach<T>(this Action<T>? self, T argument)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(self))
            Call(argument, listener);
    }

    public static void InvokeEach<T0, T1>(this Action<T0, T1>? self, T0 first, T1 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(self))
            Call(() => listener(first, second));
    }
}
