/*
 * Emits loads, stores and constructor calls for the members of a data type. Public members are
 * mostly used directly; the others go through static methods marked with UnsafeAccessor, which get
 * no body here because the runtime supplies it. An accessor is defined on the formatter type at
 * its first use and then shared through the dictionary. Since this adds methods to the type
 * builder, emitting has to be finished before the type is created.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Corvel.FormatterCompiler;

/// <summary>Reads and writes members of the data type; what is not public is reached through accessors that the runtime fills in.</summary>
sealed class MemberAccess(TypeBuilder formatter)
{
    static readonly ConstructorInfo accessorMark = typeof(UnsafeAccessorAttribute).GetConstructor([typeof(UnsafeAccessorKind)])!;
    static readonly PropertyInfo accessorName = typeof(UnsafeAccessorAttribute).GetProperty(nameof(UnsafeAccessorAttribute.Name))!;
    readonly Dictionary<(UnsafeAccessorKind Kind, MemberInfo Member), MethodInfo> accessors = [];

    /// <summary>The target, an object or the address of a structure, lies on the stack.</summary>
    public void EmitLoad(ILGenerator il, MemberInfo member)
    {
        if (member is PropertyInfo property)
        {
            EmitCall(il, property.GetGetMethod(true)!);
            return;
        }
        var field = (FieldInfo)member;
        if (field.IsPublic)
        {
            il.Emit(OpCodes.Ldfld, field);
            return;
        }
        // The accessor of a field returns a reference to it, so the value still has to be loaded
        // from there.
        il.Emit(OpCodes.Call, Accessor(field));
        il.Emit(OpCodes.Ldobj, field.FieldType);
    }

    /// <summary>Puts what the store needs on the stack, lets the caller add the value, and stores it.</summary>
    public void EmitStore(ILGenerator il, MemberInfo member, Action target, Action value)
    {
        // The target has to lie below the value, whichever way the member is stored.
        target();
        if (member is PropertyInfo property)
        {
            value();
            EmitCall(il, property.GetSetMethod(true)!);
            return;
        }
        var field = (FieldInfo)member;
        if (field.IsPublic)
        {
            value();
            il.Emit(OpCodes.Stfld, field);
            return;
        }
        // Turns the target into the field's address, and so must come before the value is pushed;
        // Stfld, in contrast, takes target and value together.
        il.Emit(OpCodes.Call, Accessor(field));
        value();
        il.Emit(OpCodes.Stobj, field.FieldType);
    }

    /// <summary>The arguments lie on the stack.</summary>
    public void EmitNew(ILGenerator il, ConstructorInfo constructor)
    {
        if (constructor.IsPublic)
            il.Emit(OpCodes.Newobj, constructor);
        else
            il.Emit(OpCodes.Call, Accessor(constructor));
    }

    void EmitCall(ILGenerator il, MethodInfo method)
    {
        // An init setter bears a required modifier on its void return, which is part of its
        // signature. A direct reference written without the modifier would not match the method,
        // so even a public init setter goes through an accessor.
        bool isInitOnly = method.ReturnParameter.GetRequiredCustomModifiers().Length > 0; // the module writer leaves these marks out
        if (method.IsPublic && !isInitOnly)
            il.EmitCall(method);
        else
            il.Emit(OpCodes.Call, Accessor(method));
    }

    MethodInfo Accessor(FieldInfo field) =>
        Accessor(UnsafeAccessorKind.Field, field, field.FieldType.MakeByRefType(), [Target(field.DeclaringType!)]);

    MethodInfo Accessor(MethodInfo method) =>
        Accessor(UnsafeAccessorKind.Method, method, method.ReturnType, [Target(method.DeclaringType!), .. Parameters(method)]);

    /// <summary>
    /// Takes no target, as there is no object yet, and returns the new one just as Newobj would
    /// leave it on the stack.
    /// </summary>
    MethodInfo Accessor(ConstructorInfo constructor) =>
        Accessor(UnsafeAccessorKind.Constructor, constructor, constructor.DeclaringType!, [.. Parameters(constructor)]);

    MethodInfo Accessor(UnsafeAccessorKind kind, MemberInfo member, Type result, Type[] parameters)
    {
        if (accessors.TryGetValue((kind, member), out var accessor))
            return accessor;
        var made = formatter.DefineMethod($"{kind}{member.Name}", MethodAttributes.Private | MethodAttributes.Static, result, parameters);
        // A constructor is found by its signature alone, so its mark carries no name; fields and
        // methods are looked up by theirs.
        made.SetCustomAttribute(
            kind == UnsafeAccessorKind.Constructor
                ? new CustomAttributeBuilder(accessorMark, [kind])
                : new CustomAttributeBuilder(accessorMark, [kind], [accessorName], [member.Name])
        );
        return accessors[(kind, member)] = made;
    }

    /// <summary>
    /// A structure is passed by reference, so that a store reaches the caller's own value and not a
    /// copy.
    /// </summary>
    static Type Target(Type type) => type.IsValueType ? type.MakeByRefType() : type;

    static IEnumerable<Type> Parameters(MethodBase method) => method.GetParameters().Select(p => p.ParameterType);
}
