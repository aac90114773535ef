using System.Reflection;

namespace Corvel.Extensions;

public static class TypeExtensions
{
    static IEnumerable<Type> Registered()
    {
        foreach (var module in AppDomain.CurrentDomain.GetAssemblies())
        {
            Type[] types;
            try
            {
                types = module.GetTypes();
            }
            catch (ReflectionTypeLoadException)
            {
                continue;
            }
            foreach (var type in types)
                yield return type;
        }
    }

    public static Version? GetAssemblyVersion(this Type self)
    {
        ArgumentNullException.ThrowIfNull(self);
        return self.Assembly.GetName().Version;
    }

    public static Type[] GetDerivedTypes(this Type t)
    {
        ArgumentNullException.ThrowIfNull(t);
        return [.. Registered().Where(t.IsAssignableFrom)];
    }

    public static IReadOnlyList<Type> GetSubclassTypes(this Type self, bool includeAbstract = true)
    {
        ArgumentNullException.ThrowIfNull(self);
        return [.. Registered().Where(t => t.IsSubclassOf(self) && (includeAbstract || !t.IsAbstract))];
    }

    static bool Is(Type type, Type baseType) => type == baseType || type.IsGenericType && type.GetGenericTypeDefinition() == baseType;

    public static bool ImplementsRawGeneric(this Type self, Type baseType)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(baseType);
        return Array.Exists(self.GetInterfaces(), i => Is(i, baseType));
    }

    public static bool IsSubclassOfRawGeneric(this Type self, Type baseType)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(baseType);
        for (var t = self; t is not null && t != typeof(object); t = t.BaseType)
            if (Is(t, baseType))
                return true;
        return false;
    }
}

public static class UriExtensions
{
    public static Uri Combine(this Uri self, params Uri?[]? relativeUris)
    {
        ArgumentNullException.ThrowIfNull(self);
        var result = new Uri(self.ToString());
        foreach (var uri in relativeUris ?? [])
            if (uri is not null)
                result = new Uri(result, uri);
        return result;
    }

    public static Uri Combine(this Uri self, params string?[]? relativePaths) =>
        self.Combine(relativePaths is null ? null : [.. relativePaths.Select(p => p is null ? null : new Uri(p, UriKind.Relative))]);
}

public static class DateTimeExtensions
{
    public static DateTime FromUnixTimeInMilliseconds(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);

    public static DateTime FromUnixTimeInSeconds(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    /// <summary>Seconds since 1970. The time counts as UTC, whatever its `Kind` says.</summary>
    public static long ToUnixTime(this DateTime self) => (self.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;
}

public static class TimeSpanExtensions
{
    public static int GetTotalMonths(this TimeSpan timeSpan) => (int)(timeSpan.TotalDays / 30.436875f);

    public static int GetTotalYears(this TimeSpan timeSpan) => (int)(timeSpan.TotalDays / 365.2425f);
}

public enum EngineEventCallState
{
    Off,
    EditorAndRuntime,
    RuntimeOnly,
}

public static class EngineEventExtensions
{
    public static void AddPersistentListener(
        this AuthoredEvent self,
        Delegate action,
        EngineEventCallState callState = EngineEventCallState.RuntimeOnly
    )
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(action);
        throw new InvalidOperationException("Persistent listeners cannot be added at runtime.");
    }
}
