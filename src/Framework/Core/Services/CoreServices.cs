/*
 * Shares one static ServiceLocator with the whole program. The generic and the Type forms reach
 * the same entries, and registering null under a type removes its entry.
 */
using System.Diagnostics.CodeAnalysis;
using Corvel.Patterns.Services;

namespace Corvel.Core;

/// <summary>Where subsystems find each other's services. A type that nobody registered answers none.</summary>
public static class CoreServices
{
    static readonly ServiceLocator s_services = new();

    public static T? Get<T>()
        where T : class => s_services.Get<T>();

    public static object? Get(Type type) => s_services.Get(type);

    public static bool TryGet<T>([NotNullWhen(true)] out T? service)
        where T : class => (service = Get<T>()) is not null;

    public static bool TryGet(Type type, [NotNullWhen(true)] out object? service) => (service = Get(type)) is not null;

    /// <summary>
    /// The type argument is the key, so a service registered under an interface is found by that
    /// interface and not by its own class.
    /// </summary>
    public static void Set<T>(object? service) => s_services.Set<T>(service);

    public static void Set(Type type, object? service) => s_services.Set(type, service);

    public static void Remove<T>(bool disposing = false) => Remove(typeof(T), disposing);

    public static void Remove(Type type, bool disposing = false)
    {
        // Disposed while still registered, so code that runs in Dispose can still look it up.
        if (disposing)
            (Get(type) as IDisposable)?.Dispose();
        Set(type, null);
    }
}
