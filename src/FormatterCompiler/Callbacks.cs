/*
 * Emits the calls that tell an object it is about to be written or has just been read. A public
 * method of the type itself is called directly; otherwise the call goes through the interface. The
 * emitting methods do not test whether the type implements that interface, so the caller has to
 * ask AreWanted first.
 */
using System.Reflection;
using System.Reflection.Emit;
using MessagePack;

namespace Corvel.FormatterCompiler;

/// <summary>Calls of objects that want to know when they are written and have been read.</summary>
static class Callbacks
{
    static readonly Type contract = typeof(IMessagePackSerializationCallbackReceiver);

    /// <summary>The object or the structure's address lies on the stack.</summary>
    public static void EmitBefore(ILGenerator il, Type type)
    {
        const string name = nameof(IMessagePackSerializationCallbackReceiver.OnBeforeSerialize);
        Emit(il, type, name, Named(type, name) is [var only] ? only : null);
    }

    public static void EmitAfter(ILGenerator il, Type type)
    {
        const string name = nameof(IMessagePackSerializationCallbackReceiver.OnAfterDeserialize);
        Emit(il, type, name, Named(type, name).SingleOrDefault());
    }

    public static bool AreWanted(Type type) => contract.IsAssignableFrom(type);

    static MethodInfo[] Named(Type type, string name) => [.. type.GetRuntimeMethods().Where(m => m.Name == name)];

    static void Emit(ILGenerator il, Type type, string name, MethodInfo? own)
    {
        if (own is { IsPublic: true })
        {
            il.EmitCall(own);
            return;
        }
        // The stack holds a structure's address here, which an interface call accepts only behind
        // this prefix; an object reference needs none.
        if (type.IsValueType)
            il.Emit(OpCodes.Constrained, type);
        il.Emit(OpCodes.Callvirt, contract.GetMethod(name)!);
    }
}
