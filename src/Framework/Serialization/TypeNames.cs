/*
 * Keeps a set of permitted types and resolves names against it instead of loading what a name asks
 * for. Add records a type, its generic arguments and, outside the platform's assemblies, what its
 * members declare. Find parses a name, looks up its simple parts and builds arrays and generic
 * types from them. A second instance can stand behind this one and is asked for the simple parts
 * that are missing here.
 */
using System.Collections.Concurrent;
using System.Reflection.Metadata;
using Corvel.Serialization.Json;
using Newtonsoft.Json.Serialization;

namespace Corvel.Serialization;

/// <summary>Types by their names. Arrays and generic types are put together from the names of their parts.</summary>
sealed class TypeNames(TypeNames? others = null)
{
    /// <summary>
    /// Limits the cache because names come from stored data, and each spelling takes an entry.
    /// Further names are still resolved, but parsed every time.
    /// </summary>
    const int MostFound = 1000;
    readonly ConcurrentDictionary<Type, bool> _added = [];
    /// <summary>
    /// Holds generic types only as definitions, under the assembly's simple name, so that versions
    /// do not matter.
    /// </summary>
    readonly ConcurrentDictionary<(string Assembly, string Name), Type> _types = [];
    readonly ConcurrentDictionary<string, Type> _found = [];

    /// <summary>Adds the type and what its members declare.</summary>
    public void Add(Type type)
    {
        // Marking the type before its members are visited ends the recursion for types that refer
        // to themselves, such as a node with a next node. Generic parameters have no full name to
        // be stored under.
        if (type.IsGenericParameter || !_added.TryAdd(type, true))
            return;
        if (type.GetElementType() is { } element)
        {
            Add(element);
            return;
        }
        // Adding List<int[]> stores List<> and, by way of the array, int. Find can then build
        // List<int> as well, since every combination of known parts is allowed.
        var definition = type.IsGenericType ? type.GetGenericTypeDefinition() : type;
        _types[(definition.Assembly.GetName().Name!, definition.FullName!)] = definition;
        foreach (var argument in type.GetGenericArguments())
            Add(argument);
        // The members of a generic definition would lead only to its parameters, and the inner
        // members of platform types are not meant to become permitted names.
        if (!type.IsGenericTypeDefinition && !IsPlatform(type))
            AddMembers(type);
    }

    /// <summary>The type of a name and an assembly, whatever its version, or none.</summary>
    public Type? Find(string name)
    {
        if (_found.TryGetValue(name, out var type))
            return type;
        try
        {
            type = TypeName.TryParse(name, out var parsed) ? Find(parsed) : null;
        }
        catch (Exception e) when (e is ArgumentException or TypeLoadException)
        {
            return null; // its parts exist, but do not fit together
        }
        // Misses are not kept, so a name that is unknown now can be found once its type has been
        // added.
        if (type is not null && _found.Count < MostFound)
            _found[name] = type;
        return type;
    }

    Type? Find(TypeName name)
    {
        // This test must come before IsArray, which is true here too: MakeArrayType(1) gives
        // int[*], which is a different type from int[].
        if (name.IsSZArray)
            return Find(name.GetElementType())?.MakeArrayType();
        if (name.IsArray)
            return Find(name.GetElementType())?.MakeArrayType(name.GetArrayRank());
        if (name.IsSimple)
            return FindSimple(name.AssemblyName?.Name ?? "", name.FullName);
        // Pointers and references are neither simple nor constructed generic types and end here
        // with null.
        if (!name.IsConstructedGenericType || Find(name.GetGenericTypeDefinition()) is not { } definition)
            return null;
        Type?[] arguments = [.. name.GetGenericArguments().Select(Find)];
        // A single unknown argument refuses the whole type.
        return arguments.Contains(null) ? null : definition.MakeGenericType(arguments!);
    }

    /// <summary>
    /// Because the fallback works on simple names, one generic type can combine a definition from
    /// the other instance with an argument from this one.
    /// </summary>
    Type? FindSimple(string assembly, string name) =>
        _types.TryGetValue((assembly, name), out var type) ? type : others?.FindSimple(assembly, name);

    void AddMembers(Type type)
    {
        // The JSON contract decides what counts as a member, so ignored properties permit nothing.
        // Dictionaries and collections contribute their key, value or item types; contracts of
        // other kinds add nothing.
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
