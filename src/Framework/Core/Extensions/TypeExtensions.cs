using System.Reflection;
using System.Security;
using System.Xml;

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

public static class AppDomainExtensions
{
    public static IReadOnlyList<Type> GetTypes(this AppDomain self, Predicate<Type> predicate)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(predicate);
        return [.. self.GetAssemblies().SelectMany(a => a.GetTypes()).Where(t => predicate(t))];
    }

    public static IReadOnlyList<Type> GetInterfaceImplementations(
        this AppDomain self,
        Type interfaceType,
        bool includeAbstract = false,
        bool includeGeneric = false,
        bool includeInterface = false
    )
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(interfaceType);
        if (!interfaceType.IsInterface)
            throw new ArgumentException("interfaceType");
        return self.GetTypes(t =>
            (includeAbstract || !t.IsAbstract)
            && (includeGeneric || !t.IsGenericType)
            && (includeInterface || !t.IsInterface)
            && interfaceType.IsAssignableFrom(t)
        );
    }

    public static IReadOnlyList<Type> GetInterfaceImplementations<T>(
        this AppDomain self,
        bool includeAbstract = false,
        bool includeGeneric = false,
        bool includeInterface = false
    )
    {
        ArgumentNullException.ThrowIfNull(self);
        if (!typeof(T).IsInterface)
            throw new ArgumentException("T");
        return self.GetInterfaceImplementations(typeof(T), includeAbstract, includeGeneric, includeInterface);
    }
}

public static class VersionExtensions
{
    static void Check(Version self, int step)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentOutOfRangeException.ThrowIfNegative(step);
    }

    static Version Make(int major, int minor, int build, int revision) =>
        revision >= 0 ? new(major, minor, build, revision)
        : build >= 0 ? new(major, minor, build)
        : new(major, minor);

    static int Zero(int component) => component < 0 ? -1 : 0;

    public static Version NextMajor(this Version self, int step = 1)
    {
        Check(self, step);
        return Make(self.Major + step, 0, Zero(self.Build), Zero(self.Revision));
    }

    public static Version NextMinor(this Version self, int step = 1)
    {
        Check(self, step);
        return Make(self.Major, self.Minor + step, Zero(self.Build), Zero(self.Revision));
    }

    public static Version NextBuild(this Version self, int step = 1)
    {
        Check(self, step);
        return Make(self.Major, self.Minor, Math.Max(0, self.Build) + step, Zero(self.Revision));
    }

    public static Version NextRevision(this Version self, int step = 1)
    {
        Check(self, step);
        return new(self.Major, self.Minor, Math.Max(0, self.Build), Math.Max(0, self.Revision) + step);
    }

    public static Version WithStep(this Version self, int major = 0, int minor = 0, int build = 0, int revision = 0)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentOutOfRangeException.ThrowIfNegative(major);
        ArgumentOutOfRangeException.ThrowIfNegative(minor);
        return Make(self.Major + major, self.Minor + minor, self.Build + build, self.Revision + revision);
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

public static class StreamExtensions
{
    /// <summary>A match begun in vain is not looked at again.</summary>
    public static long IndexOf(this Stream self, IList<byte> value)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(value);
        if (!self.CanRead)
            throw new NotSupportedException("The self does not support reading.");
        int length = value.Count;
        int k = 0;
        for (int next; (next = self.ReadByte()) >= 0; )
            if (next != value[k])
                k = 0;
            else if (++k == length)
                return self.Position - length;
        return -1;
    }
}

public static class XmlNodeExtensions
{
    public static SecurityElement ToSecurityElement(this XmlNode self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var element = new SecurityElement(self.Name);
        foreach (XmlAttribute a in self.Attributes?.Cast<XmlAttribute>() ?? [])
            element.AddAttribute(a.Name, SecurityElement.Escape(a.Value));
        foreach (XmlNode child in self.ChildNodes)
            if (child is XmlElement)
                element.AddChild(child.ToSecurityElement());
            else if (child is XmlText)
                element.Text = child.Value;
        return element;
    }
}

public static class DateTimeExtensions
{
    public static DateTime FromUnixTimeInMilliseconds(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);

    public static DateTime FromUnixTimeInSeconds(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    /// <summary>The reading is taken as universal whatever its marking.</summary>
    public static long ToUnixTime(this DateTime self) => (self.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;
}

public static class TimeSpanExtensions
{
    public static int GetTotalMonths(this TimeSpan timeSpan) => (int)(timeSpan.TotalDays / 30.436875f);

    public static int GetTotalYears(this TimeSpan timeSpan) => (int)(timeSpan.TotalDays / 365.2425f);
}

public static class ActionExtensions
{
    public static void SafeInvoke(this Action? self) => self?.Invoke();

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

    public static void SafeInvoke<T>(this Action<T>? self, T argument) => self?.Invoke(argument);

    public static void SafeInvoke<T0, T1>(this Action<T0, T1>? self, T0 first, T1 second) => self?.Invoke(first, second);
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
