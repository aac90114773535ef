namespace Corvel.Engine;

/// <summary>For events that call a listener once, however often it was added.</summary>
public static class Once
{
    public static void Add<T>(ref T? listeners, T? listener)
        where T : Delegate => listeners = (T?)Delegate.Combine(Delegate.Remove(listeners, listener), listener);
}
