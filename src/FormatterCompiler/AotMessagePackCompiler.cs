/*
 * Builds an assembly of ready formatters and saves it to a file. CreateAssembly first makes one
 * formatter for each data type, then two resolvers: one for those types and one for the types of
 * their members that the library has generic formatters for. Each resolver rests on a helper
 * class, which must be finished first, and the file is written last, when all types are complete.
 * CreateAssemblyResolver stands apart and serves the loading of the assemblies that the data types
 * need.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;
using System.Runtime.Serialization;
using MessagePack;

namespace Corvel.FormatterCompiler;

/// <summary>Writes a code module with the formatters of data types, so that the game need not make them while it runs.</summary>
public static class AotMessagePackCompiler
{
    /// <summary>
    /// Non-public members are included because the library's helper is internal.
    /// </summary>
    const BindingFlags Any = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance;

    /// <summary>The library makes formatters of collections itself, by a method that it keeps to itself.</summary>
    static readonly MethodInfo? genericFormatters = typeof(MessagePackSerializer)
        .Assembly.GetType("MessagePack.Internal.DynamicGenericResolverGetFormatterHelper")
        ?.GetMethod("GetFormatter", Any);

    /// <summary>The same types give the same bytes. A type that is not marked as data gets no formatter.</summary>
    /// <param name="name">The module's file name. Without its ending it names the assembly and holds all types.</param>
    public static void CreateAssembly(string name, Version version, IReadOnlyList<Type> types, string filePath, bool writeSymbols)
    {
        ArgumentNullException.ThrowIfNull(name);
        ArgumentNullException.ThrowIfNull(version);
        ArgumentNullException.ThrowIfNull(types);
        ArgumentNullException.ThrowIfNull(filePath);
        var assembly = CreateAssemblyDefinition(name, version);
        var module = assembly.DefineDynamicModule(name);
        AddRuntimeCompatibilityAttribute(assembly);

        // Keeps the order of the given types, on which the numbers in the helper and so the bytes
        // of the file depend.
        var formatters = new OrderedDictionary<Type, ConstructorInfo>();
        var compiler = new AotFormatterCompiler();
        // The builder must be finished before its constructor can be asked for. A data type listed
        // twice fails, at the latest in Add.
        foreach (var type in types)
            if (compiler.CreateType(module, type) is { } formatter)
                formatters.Add(type, formatter.CreateType().GetConstructor(Type.EmptyTypes)!);
        AddResolver(module, "AotResolver", "AotResolverGetFormatterHelper", formatters);
        AddResolver(module, "AotGenericResolver", "AotGenericResolverGetFormatterHelper", CreateGenericFormatterConstructorMap(types));
        ModuleFile.Write(assembly, filePath, writeSymbols);
    }

    /// <summary>Finds assemblies that the data types refer to in these folders.</summary>
    public static Func<AssemblyLoadContext, AssemblyName, Assembly?> CreateAssemblyResolver(params IEnumerable<string> folders)
    {
        // An empty folder name would mean the current directory, so it is left out. The list is
        // read once, here.
        string[] places = [.. folders.Where(f => f.Length > 0)];
        // The first folder that has the file wins, and the version asked for is not compared. The
        // full path is needed because LoadFromAssemblyPath refuses relative ones. Null tells the
        // context that nothing was found.
        return (context, name) =>
            places.Select(folder => Path.GetFullPath(Path.Combine(folder, name.Name + ".dll"))).FirstOrDefault(File.Exists) is { } file
                ? context.LoadFromAssemblyPath(file)
                : null;
    }

    static PersistedAssemblyBuilder CreateAssemblyDefinition(string name, Version version) =>
        new(new AssemblyName(Path.GetFileNameWithoutExtension(name)) { Version = version }, typeof(object).Assembly);

    /// <summary>
    /// Sets WrapNonExceptionThrows to true, as C# compilers do, so that a thrown object that is no
    /// Exception arrives wrapped in one. The attribute's only constructor takes no arguments.
    /// </summary>
    static void AddRuntimeCompatibilityAttribute(PersistedAssemblyBuilder assembly)
    {
        var type = typeof(RuntimeCompatibilityAttribute);
        var wrap = type.GetProperty(nameof(RuntimeCompatibilityAttribute.WrapNonExceptionThrows))!;
        assembly.SetCustomAttribute(new CustomAttributeBuilder(type.GetConstructors()[0], [], [wrap], [true]));
    }

    static void AddResolver(ModuleBuilder module, string name, string helperName, OrderedDictionary<Type, ConstructorInfo> constructorMap)
    {
        // Finished at once, because the resolver compiler looks for a method on it.
        var helper = new AotGetFormatterHelperCompiler().CreateType(module, constructorMap, helperName).CreateType();
        var resolver = new AotResolverCompiler().CreateType(module, helper, name);
        resolver.CreateType();
        // A nested type has to be finished separately, and only after the type around it.
        foreach (var nested in resolver.GetNestedTypes(BindingFlags.NonPublic))
            ((TypeBuilder)nested).CreateType();
    }

    /// <summary>The collections that members of the data types use.</summary>
    static OrderedDictionary<Type, ConstructorInfo> CreateGenericFormatterConstructorMap(IReadOnlyList<Type> types)
    {
        // Serves as a set that keeps its order; the bool means nothing.
        var used = new OrderedDictionary<Type, bool>();
        foreach (var property in types.SelectMany(GetPropertiesWithAttribute<DataMemberAttribute>))
        {
            // Goes one level deep: Dictionary<string, List<int>> adds itself, string and
            // List<int>, but not int.
            used.TryAdd(property.PropertyType, true);
            foreach (var argument in property.PropertyType.GenericTypeArguments)
                used.TryAdd(argument, true);
        }
        var map = new OrderedDictionary<Type, ConstructorInfo>();
        // Types that the library's helper answers with null are left out. Static is taken out of
        // the flags below so that a static initializer is not mistaken for the constructor.
        foreach (var type in used.Keys)
            if (GetGenericFormatter(type) is { } formatter)
                map.Add(
                    type,
                    formatter.GetType().GetConstructor(Any & ~BindingFlags.Static, Type.EmptyTypes)
                        ?? throw new InvalidOperationException($"{formatter.GetType()} has no constructor without arguments.")
                );
        return map;
    }

    /// <summary>
    /// Null for each type if the library has no such method, which leaves the generic resolver
    /// empty. Exceptions come through as they are, not wrapped by reflection.
    /// </summary>
    static object? GetGenericFormatter(Type type) => genericFormatters?.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [type], null);

    /// <summary>
    /// Sees public properties only; fields are not looked at. An attribute on an overridden base
    /// property counts too.
    /// </summary>
    static IEnumerable<PropertyInfo> GetPropertiesWithAttribute<T>(Type type)
        where T : Attribute => type.GetProperties().Where(p => Attribute.IsDefined(p, typeof(T), true));
}
