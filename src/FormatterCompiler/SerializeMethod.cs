/*
 * Builds the IL of a formatter's Serialize method. Constructing an instance already adds the
 * method to the type builder, through the initializer of il, and Emit then writes the body, so it
 * must be called once per instance. The body returns nil early for a null class, runs the callback
 * if one is wanted, fetches the resolver and writes the members as an array or a map. The helpers
 * share il and rely on the argument numbers: 0 is the formatter, 1 the writer by reference, 2 the
 * value and 3 the options.
 */
using System.Reflection;
using System.Reflection.Emit;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.FormatterCompiler;

/// <summary>Serialize(ref writer, value, options) of one formatter.</summary>
sealed class SerializeMethod(TypeBuilder formatter, Type type, SerializationInfo info, FormatterFields fields, MemberAccess access)
{
    /// <summary>
    /// The parameter types pick one overload of each method. GetMethod returns null if none
    /// matches, and that shows only when the call is emitted.
    /// </summary>
    static readonly Type writer = typeof(MessagePackWriter);
    static readonly MethodInfo writeNil = writer.GetMethod(nameof(MessagePackWriter.WriteNil))!;
    static readonly MethodInfo writeArrayHeader = writer.GetMethod(nameof(MessagePackWriter.WriteArrayHeader), [typeof(int)])!;
    static readonly MethodInfo writeMapHeader = writer.GetMethod(nameof(MessagePackWriter.WriteMapHeader), [typeof(int)])!;
    static readonly MethodInfo writeRaw = writer.GetMethod(nameof(MessagePackWriter.WriteRaw), [typeof(ReadOnlySpan<byte>)])!;
    static readonly MethodInfo writeBinary = writer.GetMethod(nameof(MessagePackWriter.Write), [typeof(byte[])])!;
    static readonly MethodInfo toSpan = typeof(ReadOnlySpan<byte>).GetMethod("op_Implicit", [typeof(byte[])])!;

    readonly ILGenerator il = Define(formatter, type);
    /// <summary>
    /// The order matters for maps: the key at index i of StringByteKeys is written before member i
    /// of this array, so both must list the same members in the same order.
    /// </summary>
    readonly SerializedMember[] members = [.. info.Members.Where(m => m.IsReadable)];
    LocalBuilder? resolver;

    public void Emit()
    {
        if (info.IsClass)
            EmitNilForNull();
        // This comes after the null check, so a null value never reaches the callback, and before
        // any member is read, so changes made to an object by its callback are written.
        if (Callbacks.AreWanted(type))
        {
            EmitValue();
            Callbacks.EmitBefore(il, type);
        }
        // EmitMember hands this on to each formatter lookup, so it has to be set before members
        // are emitted.
        resolver = ResolverLookup.EmitResolver(il, OpCodes.Ldarg_3);
        if (info.HasIntegerKeys)
            EmitArray();
        else
            EmitMap();
        il.Emit(OpCodes.Ret);
    }

    static ILGenerator Define(TypeBuilder formatter, Type type)
    {
        // The runtime matches the method to the interface by name and signature, which needs it
        // public and virtual. The writer is passed by reference because it is a struct whose
        // position must advance for the caller.
        var method = formatter.DefineMethod(
            nameof(IMessagePackFormatter<>.Serialize),
            MethodAttributes.Public
                | MethodAttributes.Final
                | MethodAttributes.Virtual
                | MethodAttributes.HideBySig
                | MethodAttributes.NewSlot,
            typeof(void),
            [writer.MakeByRefType(), type, typeof(MessagePackSerializerOptions)]
        );
        method.DefineParameter(1, ParameterAttributes.None, "writer");
        method.DefineParameter(2, ParameterAttributes.None, "value");
        method.DefineParameter(3, ParameterAttributes.None, "options");
        return method.GetILGenerator();
    }

    void EmitNilForNull()
    {
        var present = il.DefineLabel();
        il.Emit(OpCodes.Ldarg_2);
        il.Emit(OpCodes.Brtrue, present);
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Call, writeNil);
        il.Emit(OpCodes.Ret);
        il.MarkLabel(present);
    }

    void EmitArray()
    {
        // The cast to int? makes Max return null instead of throwing when there are no members,
        // which gives -1 and a header of 0. With keys 0 and 2, last is 2, the header says 3, and
        // slot 1 is filled with nil so that each member stays at the index of its key.
        int last = members.Max(m => (int?)m.IntKey) ?? -1;
        il.Emit(OpCodes.Ldarg_1);
        il.EmitNumber(last + 1);
        il.Emit(OpCodes.Call, writeArrayHeader);
        for (int key = 0; key <= last; key++)
        {
            // Find takes the first member with the key; a second one with the same key would not
            // be written.
            if (Array.Find(members, m => m.IntKey == key) is { } member)
            {
                EmitMember(member);
                continue;
            }
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Call, writeNil);
        }
    }

    void EmitMap()
    {
        // The key array is read from the formatter into a local once, not again for each member.
        var keys = il.DeclareLocal(typeof(byte[][]), "keys");
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldfld, fields.StringByteKeys);
        il.Emit(OpCodes.Stloc, keys);
        il.Emit(OpCodes.Ldarg_1);
        il.EmitNumber(members.Length);
        il.Emit(OpCodes.Call, writeMapHeader);
        for (int i = 0; i < members.Length; i++)
        {
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldloc, keys);
            il.EmitNumber(i);
            il.Emit(OpCodes.Ldelem_Ref);
            il.Emit(OpCodes.Call, toSpan);
            // WriteRaw copies bytes without adding a header, so each key must already be a
            // complete encoded MessagePack string.
            il.Emit(OpCodes.Call, writeRaw);
            EmitMember(members[i]);
        }
    }

    void EmitMember(SerializedMember member)
    {
        // A direct call to the writer saves the formatter lookup, but a formatter of the member's
        // own takes precedence, even for a primitive or byte[].
        var direct = member.Type == typeof(byte[]) ? writeBinary : Primitives.Writer(member.Type);
        if (fields.OwnFormatter(member) is null && direct is not null)
        {
            il.Emit(OpCodes.Ldarg_1);
            EmitMemberValue(member);
            il.Emit(OpCodes.Call, direct);
            return;
        }
        // The stack must hold the formatter, writer, value and options in that order for the
        // interface call, so the formatter is loaded first.
        ResolverLookup.EmitFormatter(il, member, fields, resolver);
        il.Emit(OpCodes.Ldarg_1);
        EmitMemberValue(member);
        il.Emit(OpCodes.Ldarg_3);
        il.Emit(OpCodes.Callvirt, ResolverLookup.Operation(member.Type, nameof(IMessagePackFormatter<>.Serialize)));
    }

    void EmitMemberValue(SerializedMember member)
    {
        EmitValue();
        access.EmitLoad(il, member.Info);
    }

    void EmitValue()
    {
        // A class is loaded as its reference. A struct is loaded by address, so its members are
        // read in place rather than from another copy.
        if (info.IsClass)
            il.Emit(OpCodes.Ldarg_2);
        else
            il.Emit(OpCodes.Ldarga_S, (byte)2);
    }
}
