using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Runtime.CompilerServices;

namespace Corvel.Engine;

/// <summary>
/// Components, data assets and records by the name that documents use: the plain class name, or the full one where two share it.
/// Only the lists of names are read at first; a class itself is loaded when somebody asks for it.
/// </summary>
public static class Classes
{
    sealed record Entry(Module Module, int Token, Entry? Next);

    static readonly ConcurrentDictionary<(string, Type), Type?> found = [];
    static readonly Lazy<Dictionary<string, Entry>> names = new(ReadNames);
    static readonly Lazy<Type[]> all = new(() =>
        [.. names.Value.Values.SelectMany(Loaded).OrderBy(t => t.FullName, StringComparer.Ordinal)]
    );

    /// <summary>All classes that documents may name, in a fixed order. This loads every one of them.</summary>
    public static IReadOnlyList<Type> All => all.Value;

    public static Type? Find(string name) => Find(name, typeof(object));

    /// <summary>The one class of that kind with the name; none when there are several.</summary>
    public static Type? Find(string name, Type kind) =>
        found.GetOrAdd((name, kind), static key => Named(key.Item1, key.Item2) is [var one] ? one : null);

    /// <summary>Whether several classes have the name, so that documents must write the full one.</summary>
    public static bool IsShared(string name, Type kind) => Named(name, kind).Count > 1;

    /// <summary>A class with that name that derives from `basis` and can be created.</summary>
    public static Type? FindDerived(string name, Type basis)
    {
        for (var entry = names.Value.GetValueOrDefault(name); entry is not null; entry = entry.Next)
            if (entry.Module.ResolveType(entry.Token) is { IsAbstract: false } type && basis.IsAssignableFrom(type))
                return type;
        return null;
    }

    static List<Type> Named(string name, Type kind)
    {
        var entry = names.Value.GetValueOrDefault(name[(name.LastIndexOf('.') + 1)..]);
        return [.. Loaded(entry).Where(t => kind.IsAssignableFrom(t) && (!name.Contains('.') || t.FullName!.Replace('+', '.') == name))];
    }

    static IEnumerable<Type> Loaded(Entry? entry)
    {
        for (; entry is not null; entry = entry.Next)
        {
            var type = entry.Module.ResolveType(entry.Token);
            if (typeof(EngineObject).IsAssignableFrom(type) || Fields.IsRecord(type))
                yield return type;
        }
    }

    static unsafe Dictionary<string, Entry> ReadNames()
    {
        var names = new Dictionary<string, Entry>(StringComparer.Ordinal);
        foreach (var assembly in Assemblies())
        {
            if (!assembly.TryGetRawMetadata(out byte* blob, out int length))
                continue;
            var reader = new MetadataReader(blob, length);
            foreach (var handle in reader.TypeDefinitions)
            {
                var type = reader.GetTypeDefinition(handle);
                if ((type.Attributes & TypeAttributes.Interface) != 0 || type.GetGenericParameters().Count > 0)
                    continue;
                string name = reader.GetString(type.Name);
                if (name.StartsWith('<'))
                    continue; // the compiler's own
                names[name] = new Entry(assembly.ManifestModule, MetadataTokens.GetToken(handle), names.GetValueOrDefault(name));
            }
        }
        return names;
    }

    static readonly List<Assembly> game = [];
    static bool isGameLoaded;

    /// <summary>
    /// Loads the framework and the game, where there are any. They then add their shaders, kinds of values and the like to the engine.
    /// </summary>
    internal static IReadOnlyList<Assembly> LoadGame()
    {
        if (isGameLoaded)
            return game;
        isGameLoaded = true;
        foreach (string name in (string[])["Corvel.Framework", "Corvel.Game"])
            try
            {
                game.Add(Assembly.Load(name));
                RuntimeHelpers.RunModuleConstructor(game[^1].ManifestModule.ModuleHandle);
            }
            catch (FileNotFoundException) { }
        return game;
    }

    /// <summary>The game's own assemblies and whatever else builds on the engine, such as tests.</summary>
    static IEnumerable<Assembly> Assemblies()
    {
        LoadGame();
        string engine = typeof(Classes).Assembly.GetName().Name!;
        return AppDomain
            .CurrentDomain.GetAssemblies()
            .Where(a => !a.IsDynamic && (a.GetName().Name == engine || Array.Exists(a.GetReferencedAssemblies(), r => r.Name == engine)))
            .OrderBy(a => a.GetName().Name, StringComparer.Ordinal);
    }
}
