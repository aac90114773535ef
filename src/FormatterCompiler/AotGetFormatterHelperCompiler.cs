/*
 * Emits a static class whose GetFormatter method takes a type and returns a new formatter for it,
 * or null. Its static initializer fills a dictionary from type to number, and the method uses that
 * number to jump to the code that calls the right constructor. Numbers and jump targets both
 * follow the order of the map, which ties the two halves together. The caller still has to finish
 * the returned builder with its own CreateType.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Corvel.FormatterCompiler;

/// <summary>Makes the class that creates the formatter of a type.</summary>
public sealed class AotGetFormatterHelperCompiler
{
    /// <summary>
    /// AotResolverCompiler looks the method up by this same name, so the two must change together.
    /// </summary>
    const string Operation = "GetFormatter";

    public TypeBuilder CreateType(ModuleBuilder module, OrderedDictionary<Type, ConstructorInfo> constructorMap, string name)
    {
        ArgumentNullException.ThrowIfNull(module);
        ArgumentNullException.ThrowIfNull(constructorMap);
        ArgumentNullException.ThrowIfNull(name);
        // Abstract and sealed together are how a static class looks in IL.
        var helper = module.DefineType(
            $"{module.Namespace}.{name}",
            TypeAttributes.NotPublic | TypeAttributes.Abstract | TypeAttributes.Sealed | TypeAttributes.BeforeFieldInit,
            typeof(object)
        );
        var lookup = helper.DefineField(
            "lookup",
            typeof(Dictionary<Type, int>),
            FieldAttributes.Private | FieldAttributes.Static | FieldAttributes.InitOnly
        );
        // Keys here and values below come from one ordered map, so the n-th type belongs to the
        // n-th constructor.
        EmitLookup(helper.DefineTypeInitializer().GetILGenerator(), lookup, constructorMap.Keys);
        var getFormatter = helper.DefineMethod(
            Operation,
            MethodAttributes.Public | MethodAttributes.Static,
            typeof(object),
            [typeof(Type)]
        );
        getFormatter.DefineParameter(1, ParameterAttributes.None, "t");
        EmitGetFormatter(getFormatter.GetILGenerator(), lookup, constructorMap.Values, new MemberAccess(helper));
        return helper;
    }

    /// <summary>
    /// With types A and B this emits a new dictionary, Add(A, 0), Add(B, 1) and the store. With no
    /// types the dictionary stays empty and each lookup misses.
    /// </summary>
    static void EmitLookup(ILGenerator il, FieldInfo lookup, IReadOnlyCollection<Type> types)
    {
        il.EmitNumber(types.Count);
        il.Emit(OpCodes.Newobj, lookup.FieldType.GetConstructor([typeof(int)])!);
        int number = 0;
        foreach (var type in types)
        {
            // Add uses up the reference, so a copy is made first. The one left at the end goes
            // into the field.
            il.Emit(OpCodes.Dup);
            il.EmitType(type);
            il.EmitNumber(number++);
            il.Emit(OpCodes.Call, lookup.FieldType.GetMethod(nameof(Dictionary<,>.Add))!);
        }
        il.Emit(OpCodes.Stsfld, lookup);
        il.Emit(OpCodes.Ret);
    }

    static void EmitGetFormatter(ILGenerator il, FieldInfo lookup, IReadOnlyCollection<ConstructorInfo> constructors, MemberAccess access)
    {
        var number = il.DeclareLocal(typeof(int), "number");
        var none = il.DefineLabel();
        var entries = constructors.Select(_ => il.DefineLabel()).ToArray();
        il.Emit(OpCodes.Ldsfld, lookup);
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldloca, number);
        il.Emit(OpCodes.Call, lookup.FieldType.GetMethod(nameof(Dictionary<,>.TryGetValue))!);
        il.Emit(OpCodes.Brfalse, none);
        il.Emit(OpCodes.Ldloc, number);
        // Label n must belong to number n of the lookup.
        il.EmitSwitch(entries);
        // An unknown type comes here and gets null.
        il.MarkLabel(none);
        il.Emit(OpCodes.Ldnull);
        il.Emit(OpCodes.Ret);
        // Each call makes a new formatter. Keeping one per type is left to the resolver's cache.
        foreach (var (entry, constructor) in entries.Zip(constructors))
        {
            il.MarkLabel(entry);
            access.EmitNew(il, constructor);
            il.Emit(OpCodes.Ret);
        }
    }
}
