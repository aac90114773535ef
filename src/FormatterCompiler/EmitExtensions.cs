/*
 * Shortens IL sequences that the emitting classes use repeatedly. The Emit methods append to the
 * generator's stream at once, so the order of their calls is the order of the instructions.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Corvel.FormatterCompiler;

static class EmitExtensions
{
    public static void EmitNumber(this ILGenerator il, int value) => il.Emit(OpCodes.Ldc_I4, value);

    /// <summary>
    /// IL has a single 64-bit integer for both signs, so only the bits count: ulong.MaxValue is
    /// loaded as -1.
    /// </summary>
    public static void EmitNumber(this ILGenerator il, ulong value) => il.Emit(OpCodes.Ldc_I8, (long)value);

    public static void EmitCall(this ILGenerator il, MethodInfo method) =>
        il.Emit(method.IsVirtual && !method.IsFinal ? OpCodes.Callvirt : OpCodes.Call, method);

    public static void EmitType(this ILGenerator il, Type type)
    {
        il.Emit(OpCodes.Ldtoken, type);
        il.Emit(OpCodes.Call, typeof(Type).GetMethod(nameof(Type.GetTypeFromHandle))!);
    }

    /// <summary>Jumps to the place of the number on the stack, or goes on when there is none.</summary>
    public static void EmitSwitch(this ILGenerator il, Label[] places)
    {
        if (places.Length > 0)
            il.Emit(OpCodes.Switch, places);
        else
            il.Emit(OpCodes.Pop);
    }

    public static LocalBuilder DeclareLocal(this ILGenerator il, Type type, string name)
    {
        var local = il.DeclareLocal(type);
        local.SetLocalSymInfo(name);
        return local;
    }

    /// <summary>Runs the body with a counter from 0 as long as it is below the limit.</summary>
    public static void EmitLoop(this ILGenerator il, LocalBuilder limit, Action<LocalBuilder> body)
    {
        // The test stands behind the body and is jumped to first, so a limit of 0 runs nothing,
        // and a limit of 2 gives the body 0 and 1. The body must leave the evaluation stack as it
        // found it, because the paths into the loop meet at these labels.
        var counter = il.DeclareLocal(typeof(int), "i");
        var test = il.DefineLabel();
        var next = il.DefineLabel();
        il.EmitNumber(0);
        il.Emit(OpCodes.Stloc, counter);
        il.Emit(OpCodes.Br, test);
        il.MarkLabel(next);
        body(counter);
        il.Emit(OpCodes.Ldloc, counter);
        il.EmitNumber(1);
        il.Emit(OpCodes.Add);
        il.Emit(OpCodes.Stloc, counter);
        il.MarkLabel(test);
        il.Emit(OpCodes.Ldloc, counter);
        il.Emit(OpCodes.Ldloc, limit);
        il.Emit(OpCodes.Blt, next);
    }
}
