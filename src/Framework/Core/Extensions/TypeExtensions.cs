/*
 * Finds loaded types by their relation to a given type, and tests a type against an open generic
 * definition. Both searches filter Registered, which scans the assemblies loaded at the time of
 * the call, and copy the matches out, so each call repeats the scan. The raw generic tests share
 * Is, one over the interfaces and one up the base chain.
 */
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
                // One type that fails to load drops its whole assembly from the results.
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
        // IsAssignableFrom also accepts t itself and, when t is an interface, its implementers.
        return [.. Registered().Where(t.IsAssignableFrom)];
    }

    public static IReadOnlyList<Type> GetSubclassTypes(this Type self, bool includeAbstract = true)
    {
        ArgumentNullException.ThrowIfNull(self);
        // IsSubclassOf leaves out self and finds nothing for an interface.
        return [.. Registered().Where(t => t.IsSubclassOf(self) && (includeAbstract || !t.IsAbstract))];
    }

    /// <summary>
    /// Matches exactly or by definition: List&lt;int&gt; matches both List&lt;int&gt; and
    /// List&lt;&gt;.
    /// </summary>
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
