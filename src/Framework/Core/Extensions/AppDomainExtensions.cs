/*
 * Searches the assemblies loaded into an application domain for types, by a predicate or by the
 * interface they implement. The interface search first asks MayKnow, so that GetTypes runs only on
 * assemblies that could refer to the interface; the generic overload forwards to the one that
 * takes a Type.
 */
using System.Reflection;

namespace Corvel.Extensions;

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
        // Without flags, only concrete, non-generic types pass. The cheap assembly test comes
        // before GetTypes, which loads every type of an assembly.
        return
        [
            .. self.GetAssemblies()
                .Where(a => MayKnow(a, interfaceType.Assembly))
                .SelectMany(a => a.GetTypes())
                .Where(t =>
                    (includeAbstract || !t.IsAbstract)
                    && (includeGeneric || !t.IsGenericType)
                    && (includeInterface || !t.IsInterface)
                    && interfaceType.IsAssignableFrom(t)
                ),
        ];
    }

    /// <summary>Whether an assembly can know a type of another one at all: to look through the types of all takes long.</summary>
    static bool MayKnow(Assembly assembly, Assembly home)
    {
        string name = home.GetName().Name!;
        // The home assembly does not reference itself, so it is tested apart. Names with "System."
        // pass unasked, because assemblies often reference a facade such as System.Runtime while
        // the type lives in System.Private.CoreLib.
        return assembly == home
            || assembly.IsDynamic
            || name.StartsWith("System.", StringComparison.Ordinal)
            || Array.Exists(assembly.GetReferencedAssemblies(), a => a.Name == name);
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
