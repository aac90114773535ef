/*
 * Emits a sealed class that implements IFormatterResolver and has one shared Instance. Its
 * GetFormatter<T> only reads a static field of the nested class FormatterCache<T>. The initializer
 * of that class asks the helper for the formatter, so the runtime does this once for each T. The
 * caller must finish the resolver and then the nested cache.
 */
using System.Reflection;
using System.Reflection.Emit;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.FormatterCompiler;

/// <summary>Makes the resolver that keeps one formatter for each type that its helper knows.</summary>
public sealed class AotResolverCompiler
{
    const FieldAttributes Constant = FieldAttributes.Static | FieldAttributes.InitOnly;

    public TypeBuilder CreateType(ModuleBuilder module, Type helperType, string name)
    {
        ArgumentNullException.ThrowIfNull(module);
        ArgumentNullException.ThrowIfNull(helperType);
        ArgumentNullException.ThrowIfNull(name);
        var resolver = module.DefineType(
            $"{module.Namespace}.{name}",
            TypeAttributes.Public | TypeAttributes.Sealed | TypeAttributes.BeforeFieldInit,
            typeof(object),
            [typeof(IFormatterResolver)]
        );
        EmitInstance(resolver);
        // The cache comes first because the method reads its field. The helper must already be a
        // finished type with a method of this name.
        EmitGetFormatter(resolver, CreateCache(resolver, helperType.GetMethod("GetFormatter")!));
        return resolver;
    }

    /// <summary>
    /// The constructor is private, so the static initializer makes the only instance.
    /// </summary>
    static void EmitInstance(TypeBuilder resolver)
    {
        var constructor = resolver.DefineConstructor(MethodAttributes.Private, CallingConventions.Standard, Type.EmptyTypes);
        var il = constructor.GetILGenerator();
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Call, typeof(object).GetConstructor(Type.EmptyTypes)!);
        il.Emit(OpCodes.Ret);

        var instance = resolver.DefineField("Instance", typeof(IFormatterResolver), FieldAttributes.Public | Constant);
        il = resolver.DefineTypeInitializer().GetILGenerator();
        il.Emit(OpCodes.Newobj, constructor);
        il.Emit(OpCodes.Stsfld, instance);
        il.Emit(OpCodes.Ret);
    }

    /// <summary>
    /// Emits the equivalent of: found = getFormatter(typeof(T)); if it is not null, cast it and
    /// store it.
    /// </summary>
    static FieldBuilder CreateCache(TypeBuilder resolver, MethodInfo getFormatter)
    {
        var cache = resolver.DefineNestedType(
            "FormatterCache",
            TypeAttributes.NestedPrivate | TypeAttributes.Abstract | TypeAttributes.Sealed | TypeAttributes.BeforeFieldInit,
            typeof(object)
        );
        var t = cache.DefineGenericParameters("T")[0];
        var contract = typeof(IMessagePackFormatter<>).MakeGenericType(t);
        // Visible within the assembly, because the class around the cache could not read a private
        // field of it.
        var field = cache.DefineField("Formatter", contract, FieldAttributes.Assembly | Constant);
        var il = cache.DefineTypeInitializer().GetILGenerator();
        var found = il.DeclareLocal(typeof(object), "found");
        var none = il.DefineLabel();
        il.EmitType(t);
        il.Emit(OpCodes.Call, getFormatter);
        il.Emit(OpCodes.Stloc, found);
        il.Emit(OpCodes.Ldloc, found);
        // For an unknown type the field stays null, which is how a MessagePack resolver says that
        // it has no formatter.
        il.Emit(OpCodes.Brfalse, none);
        il.Emit(OpCodes.Ldloc, found);
        il.Emit(OpCodes.Castclass, contract);
        // The field must be named on FormatterCache<T>, not on the bare generic definition, or the
        // code would not be valid.
        il.Emit(OpCodes.Stsfld, TypeBuilder.GetField(cache.MakeGenericType(t), field));
        il.MarkLabel(none);
        il.Emit(OpCodes.Ret);
        return field;
    }

    static void EmitGetFormatter(TypeBuilder resolver, FieldBuilder cached)
    {
        // Virtual is needed to fill the interface's method, which is matched by name and
        // signature. Final keeps it from being overridden.
        var method = resolver.DefineMethod(
            nameof(IFormatterResolver.GetFormatter),
            MethodAttributes.Public
                | MethodAttributes.Final
                | MethodAttributes.Virtual
                | MethodAttributes.HideBySig
                | MethodAttributes.NewSlot
        );
        // T has to exist before the return type, which is built from it.
        var t = method.DefineGenericParameters("T")[0];
        method.SetReturnType(typeof(IMessagePackFormatter<>).MakeGenericType(t));
        var il = method.GetILGenerator();
        // This T belongs to the method and is not the cache's own T, so the cache is closed over
        // it first.
        il.Emit(OpCodes.Ldsfld, TypeBuilder.GetField(cached.DeclaringType!.MakeGenericType(t), cached));
        il.Emit(OpCodes.Ret);
    }
}
