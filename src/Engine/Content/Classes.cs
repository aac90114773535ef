using System.Reflection;

namespace Corvel.Engine;

/// <summary>Components, data assets and records by the name that documents use: the plain class name, or the full one where two share it.</summary>
public static class Classes
{
    static Dictionary<string, Type?>? byName;
    static Type[] all = [];

    /// <summary>All classes that documents may name, in a fixed order.</summary>
    public static IReadOnlyList<Type> All { get { Collect(); return all; } }

    public static Type? Find(string name) => Collect().GetValueOrDefault(name);

    /// <summary>Classes of that kind that can be created, in a fixed order.</summary>
    public static IEnumerable<Type> Of<T>() => All.Where(t => !t.IsAbstract && typeof(T).IsAssignableFrom(t));

    static Dictionary<string, Type?> Collect()
    {
        if (byName is not null) return byName;
        var names = new Dictionary<string, Type?>(StringComparer.Ordinal);
        List<Type> types = [];
        foreach (var assembly in Assemblies())
            foreach (var type in assembly.GetTypes())
            {
                if (type.IsGenericTypeDefinition || type.IsInterface || type.FullName is null) continue;
                if (!typeof(EngineObject).IsAssignableFrom(type) && !type.IsDefined(typeof(AuthoredAttribute), true)) continue;
                types.Add(type);
                names[type.FullName.Replace('+', '.')] = type;
                if (!names.TryAdd(type.Name, type) && names[type.Name] != type) names[type.Name] = null; // ambiguous
            }
        types.Sort((a, b) => string.CompareOrdinal(a.FullName, b.FullName));
        all = [.. types];
        return byName = names;
    }

    /// <summary>The game's own assemblies: those that build on the engine, from the entry program downwards, and the tests'.</summary>
    static IEnumerable<Assembly> Assemblies()
    {
        string engine = typeof(Classes).Assembly.GetName().Name!;
        foreach (string name in (string[])["Corvel.Framework", "Corvel.Game"])
            try { Assembly.Load(name); }
            catch (FileNotFoundException) { }
        return AppDomain.CurrentDomain.GetAssemblies()
            .Where(a => !a.IsDynamic && (a.GetName().Name == engine || Array.Exists(a.GetReferencedAssemblies(), r => r.Name == engine)))
            .OrderBy(a => a.GetName().Name, StringComparer.Ordinal);
    }
}
