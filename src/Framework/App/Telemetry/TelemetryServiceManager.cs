/*
 * Registers the telemetry back-ends and passes timed events and user properties on to them. Add
 * initializes a service, files it under its type's name and gives it the properties known so far;
 * UpdateActiveServices chooses which ones are active. Timed events and the set or removed
 * properties reach all registered services, while AddUserProperty and AppendUserProperty reach
 * only the active ones. Shared properties are kept under upper-case keys, so callers need not mind
 * the case.
 */
using System.Collections;
using Corvel.Analytics.Services.Properties;
using Corvel.Saving;
using Corvel.Saving.Analytics;

namespace Corvel.Analytics.Services;

/// <summary>All back-ends, those that take events, and the facts that all of them share.</summary>
public static class TelemetryServiceManager
{
    const string Suffix = "TelemetryService";
    const string SaveManagerKey = "CorvelTelemetryWrapper";
    static readonly Dictionary<string, TelemetryService> s_services = [];
    static readonly List<TelemetryService> s_activeServices = [];
    /// <summary>
    /// Full type names while all services are used, otherwise the endings given to
    /// UpdateActiveServices. They are kept so that a service added later can still be matched.
    /// </summary>
    static readonly List<string> s_activeServiceNames = [];
    static readonly UserProperties s_currentUserProperties = new();
    static bool s_useAllServices = true;
    /// <summary>
    /// Stays false while there is no SaveManager or the run isn't the first, so the next service to
    /// initialize tries again.
    /// </summary>
    static bool s_isFirstLaunchUpdated;

    public static event Action<TelemetryService>? ServiceAdded;
    public static IReadOnlyList<TelemetryService> ListOfServices => s_activeServices;
    public static Dictionary<string, string> UserProperties => s_currentUserProperties.GetUserProperties();

    public static void Add<T>(T service)
        where T : TelemetryService
    {
        service.Initialize(SaveManagerKey);
        // The type the caller names, not the object's own: a service passed as its base class is
        // filed under the base, and GetService must ask for the same type. A second service of one
        // type replaces the first in this map.
        string name = typeof(T).FullName!;
        s_services[name] = service;
        if (s_useAllServices)
        {
            s_activeServices.Add(service);
            s_activeServiceNames.Add(name);
        }
        else if (s_activeServiceNames.Exists(name.EndsWith) && !s_activeServices.Contains(service))
            s_activeServices.Add(service);
        // A service that joins late catches up on properties set before it came, and has them
        // before ServiceAdded is raised.
        SetServiceUserProperties(service, s_currentUserProperties);
        ServiceAdded?.Invoke(service);
    }

    public static T? GetService<T>()
        where T : TelemetryService => s_services.GetValueOrDefault(typeof(T).FullName!) as T;

    public static void DestroyService<T>()
        where T : TelemetryService => s_services.Remove(typeof(T).FullName!);

    /// <summary>The first run stays the first until it ends, however many back-ends start in it.</summary>
    internal static void UpdateFirstLaunch()
    {
        if (s_isFirstLaunchUpdated || SaveManager.Present is not { IsFirstLaunch: true } saves)
            return;
        s_isFirstLaunchUpdated = true;
        // Stores true if the key was not there yet, else false. Without the flag above, a second
        // service in the same run would find the key and turn true into false.
        saves.Save(SaveManagerTelemetry.FirstLaunchEvent, !saves.ContainsKey(SaveManagerTelemetry.FirstLaunchEvent));
    }

    public static void UpdateActiveServices(IList names, bool useAllServices)
    {
        s_activeServices.Clear();
        s_activeServiceNames.Clear();
        s_useAllServices = useAllServices;
        if (useAllServices)
        {
            // The given names are ignored here; every registered service becomes active.
            s_activeServiceNames.AddRange(s_services.Keys);
            s_activeServices.AddRange(s_services.Values);
            return;
        }
        foreach (object? entry in names)
        {
            string name = entry?.ToString() ?? "";
            // Names may be short: "Local" becomes "LocalTelemetryService" and matches any full
            // type name with that ending, whatever its namespace.
            if (!name.EndsWith(Suffix, StringComparison.Ordinal))
                name += Suffix;
            s_activeServiceNames.Add(name);
            // One name can match several services and two names the same one; the Contains test
            // keeps a service from being listed, and so told, twice.
            foreach (var (key, service) in s_services)
                if (key.EndsWith(name, StringComparison.Ordinal) && !s_activeServices.Contains(service))
                    s_activeServices.Add(service);
        }
    }

    public static void StartTimedEvent(string eventName, Dictionary<string, string>? parameters)
    {
        CorvelTelemetry.Tell(s_services.Values, service => service.StartTimedEvent(eventName, parameters));
    }

    public static void EndTimedEvent(string eventName, Dictionary<string, string>? parameters)
    {
        CorvelTelemetry.Tell(s_services.Values, service => service.EndTimedEvent(eventName, parameters));
    }

    public static void SetUserProperty(string key, string? value)
    {
        s_currentUserProperties.Set(key.ToUpperInvariant(), value);
        UpdateUserProperties();
    }

    public static void SetUserProperty(string key, Func<string>? value)
    {
        s_currentUserProperties.Set(key.ToUpperInvariant(), value);
        UpdateUserProperties();
    }

    public static void SetUserProperties(Hashtable properties)
    {
        foreach (DictionaryEntry e in properties)
            if (e.Value is not null)
                s_currentUserProperties.Set(((string)e.Key).ToUpperInvariant(), e.Value.ToString());
        // Once after the loop, so the services are told one time for the whole table.
        UpdateUserProperties();
    }

    public static string? GetUserProperty(string key) => s_currentUserProperties.Get(key.ToUpperInvariant());

    public static void RemoveUserProperty(string key)
    {
        // Changed before the lambda captures it, so the services get the same upper-case key under
        // which they were given the property.
        key = key.ToUpperInvariant();
        s_currentUserProperties.Remove(key);
        CorvelTelemetry.Tell(s_services.Values, service => service.RemoveUserProperty(key));
    }

    public static void AddUserProperty(string key, Dictionary<string, string> parameters)
    {
        CorvelTelemetry.Tell(s_activeServices, service => service.AddUserProperty(key, parameters));
    }

    public static void AppendUserProperty(string key, Dictionary<string, string> parameters)
    {
        CorvelTelemetry.Tell(s_activeServices, service => service.AppendUserProperty(key, parameters));
    }

    public static void UpdateUserProperties()
    {
        CorvelTelemetry.Tell(s_services.Values, service =>
        {
            // Each service first receives all the values and only then the call to update, so it
            // can act on the complete set.
            SetServiceUserProperties(service, s_currentUserProperties);
            service.UpdateUserProperties();
        });
    }

    public static void SetServiceUserProperties(TelemetryService? service, UserProperties? properties)
    {
        // With either one missing there is nothing to hand over, and the call does nothing.
        if (service is null || properties is null)
            return;
        foreach (var (key, value) in properties.GetUserProperties())
            service.SetUserProperty(key.ToUpperInvariant(), value);
    }
}
