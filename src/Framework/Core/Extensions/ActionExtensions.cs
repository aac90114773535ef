/*
 * Calls delegates that may be null: without subscribers nothing happens, while an exception from a
 * subscriber still reaches the caller.
 */
namespace Corvel.Extensions;

public static class ActionExtensions
{
    public static void SafeInvoke(this Action? self) => self?.Invoke();

    public static void SafeInvoke<T>(this Action<T>? self, T argument) => self?.Invoke(argument);

    public static void SafeInvoke<T0, T1>(this Action<T0, T1>? self, T0 first, T1 second) => self?.Invoke(first, second);
}
