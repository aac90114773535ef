using System.Collections.Concurrent;
using System.Reflection;
using Corvel.Serialization.Json;
using Newtonsoft.Json.Serialization;

namespace Corvel.Serialization;

/// <summary>Types by their names. Arrays and generic types are put together from the names of their parts.</summary>
sealed class TypeNames(TypeNames? others = null)
{
    const int LongestName = 1024; // the parser calls itself for each part of a name
    const int MostFound = 1000;
    readonly ConcurrentDictionary<Type, bool> added = [];
    readonly ConcurrentDictionary<string, Assembly> assemblies = [];
    readonly ConcurrentDictionary<(Assembly, string), Type> types = [];
    readonly ConcurrentDictionary<string, Type> found = [];

    /// <summary>Adds the type and what its members declare.</summary>
    public void Add(Type type)
    {
        if (type.IsGenericParameter || !added.TryAdd(type, true))
            return;
        if (type.GetElementType() is { } element)
        {
            Add(element);
            return;
        }
        var definition = type.IsGenericType ? type.GetGenericTypeDefinition() : type;
        assemblies[definition.Assembly.GetName().Name!] = definition.Assembly;
        types[(definition.Assembly, definition.FullName!)] = definition;
        foreach (var argument in type.GetGenericArguments())
            Add(argument);
        if (!type.IsGenericTypeDefinition && !IsPlatform(type))
            AddMembers(type);
    }

    /// <summary>The type of a name and an assembly, whatever its version, or none.</summary>
    public Type? Find(string name)
    {
        if (found.TryGetValue(name, out var type))
            return type;
        if (name.Length > LongestName)
            return null;
        try
        {
            type = Type.GetType(name, FindAssembly, (assembly, part, _) => assembly is null ? null : FindPart(assembly, part), false);
        }
        catch (Exception e) when (e is ArgumentException or IOException or BadImageFormatException or TypeLoadException)
        {
            return null; // no name of a type at all
        }
        if (type is not null && found.Count < MostFound)
            found[name] = type;
        return type;
    }

    Assembly? FindAssembly(AssemblyName name) =>
        assemblies.TryGetValue(name.Name ?? "", out var assembly) ? assembly : others?.FindAssembly(name);

    Type? FindPart(Assembly assembly, string name) =>
        types.TryGetValue((assembly, name), out var type) ? type : others?.FindPart(assembly, name);

    void AddMembers(Type type)
    {
        switch (JsonSerializer.s_defaultContractResolver.ResolveContract(type))
        {
            case JsonObjectContract contract:
                foreach (var property in contract.Properties)
                    if (!property.Ignored && property.PropertyType is { } declared)
                        Add(declared);
                break;
            case JsonDictionaryContract { DictionaryKeyType: { } key, DictionaryValueType: { } value }:
                Add(key);
                Add(value);
                break;
            case JsonArrayContract { CollectionItemType: { } item }:
                Add(item);
                break;
        }
    }

    static bool IsPlatform(Type type) => type.Assembly.GetName().Name!.StartsWith("System.", StringComparison.Ordinal);
}
