/*
 * Emits the code that fetches a member's formatter at run time. EmitResolver comes first and keeps
 * the options' resolver in a local; EmitFormatter then leaves a formatter on the stack, and
 * Operation supplies the interface method to call on it.
 */
using System.Reflection;
using System.Reflection.Emit;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.FormatterCompiler;

/// <summary>How the made methods get at the formatter of a member.</summary>
static class ResolverLookup
{
    static readonly MethodInfo getResolver = typeof(MessagePackSerializerOptions)
        .GetProperty(nameof(MessagePackSerializerOptions.Resolver))!
        .GetMethod!;
    static readonly MethodInfo getFormatter = typeof(FormatterResolverExtensions).GetMethod(
        nameof(FormatterResolverExtensions.GetFormatterWithVerify)
    )!;

    /// <summary>
    /// The caller passes the load instruction, since the position of the options depends on the
    /// made method's parameters.
    /// </summary>
    public static LocalBuilder EmitResolver(ILGenerator il, OpCode loadOptions)
    {
        var resolver = il.DeclareLocal(typeof(IFormatterResolver), "resolver");
        il.Emit(loadOptions);
        il.EmitCall(getResolver);
        il.Emit(OpCodes.Stloc, resolver);
        return resolver;
    }

    /// <summary>The member's own formatter, or the one that the resolver has for its type.</summary>
    public static void EmitFormatter(ILGenerator il, SerializedMember member, FormatterFields fields, LocalBuilder? resolver)
    {
        if (fields.OwnFormatter(member) is { } own)
        {
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldfld, own);
            return;
        }
        // Needs the local from EmitResolver. The lookup throws when no formatter is registered for
        // the type, so the result needs no null check.
        il.Emit(OpCodes.Ldloc, resolver!);
        il.Emit(OpCodes.Call, getFormatter.MakeGenericMethod(member.Type));
    }

    public static MethodInfo Operation(Type type, string name) => typeof(IMessagePackFormatter<>).MakeGenericType(type).GetMethod(name)!;
}
