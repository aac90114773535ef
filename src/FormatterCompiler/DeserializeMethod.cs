/*
 * Emits the body of a formatter's Deserialize as IL. The constructor defines the method and gives
 * each member a slot; Emit then writes the steps in the order they run: nil check, depth step,
 * header, members, callback, depth back. When the constructor of the data type takes no members,
 * the object is made first and writable members are stored as they are read. Otherwise the values
 * wait in temporaries until the object can be made. Emit appends to one IL stream, so it is meant
 * to be called once per instance.
 */
using System.Reflection;
using System.Reflection.Emit;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Internal;

namespace Corvel.FormatterCompiler;

/// <summary>Deserialize(ref reader, options) of one formatter.</summary>
sealed class DeserializeMethod
{
    static readonly Type reader = typeof(MessagePackReader);
    static readonly MethodInfo tryReadNil = reader.GetMethod(nameof(MessagePackReader.TryReadNil))!;
    static readonly MethodInfo skip = reader.GetMethod(nameof(MessagePackReader.Skip))!;
    static readonly MethodInfo readArrayHeader = reader.GetMethod(nameof(MessagePackReader.ReadArrayHeader))!;
    static readonly MethodInfo readMapHeader = reader.GetMethod(nameof(MessagePackReader.ReadMapHeader))!;
    static readonly PropertyInfo depth = reader.GetProperty(nameof(MessagePackReader.Depth))!;
    static readonly MethodInfo readKey = typeof(CodeGenHelpers).GetMethod(nameof(CodeGenHelpers.ReadStringSpan))!;
    static readonly MethodInfo readBinary = reader.GetMethod(nameof(MessagePackReader.ReadBytes))!;
    static readonly MethodInfo toArray = typeof(CodeGenHelpers).GetMethod(nameof(CodeGenHelpers.GetArrayFromNullableSequence))!;
    static readonly MethodInfo getSecurity = typeof(MessagePackSerializerOptions)
        .GetProperty(nameof(MessagePackSerializerOptions.Security))!
        .GetMethod!;
    static readonly MethodInfo depthStep = typeof(MessagePackSecurity).GetMethod(nameof(MessagePackSecurity.DepthStep))!;

    readonly Type type;
    readonly SerializationInfo info;
    readonly FormatterFields fields;
    readonly MemberAccess access;
    readonly ILGenerator il;
    readonly LocalBuilder result;
    readonly LocalBuilder count;
    readonly bool constructsFirst;
    /// <summary>
    /// Runs parallel to info.Members; the index of a slot is also the number that the key search
    /// yields in EmitReadMap.
    /// </summary>
    readonly DeserializeInfo[] slots;
    LocalBuilder? resolver;
    /// <summary>
    /// Declared for the first byte[] member that is read directly and then shared by the later
    /// ones.
    /// </summary>
    LocalBuilder? binary;

    public DeserializeMethod(TypeBuilder formatter, Type type, SerializationInfo info, FormatterFields fields, MemberAccess access)
    {
        this.type = type;
        this.info = info;
        this.fields = fields;
        this.access = access;
        var method = formatter.DefineMethod(
            nameof(IMessagePackFormatter<>.Deserialize),
            MethodAttributes.Public
                | MethodAttributes.Final
                | MethodAttributes.Virtual
                | MethodAttributes.HideBySig
                | MethodAttributes.NewSlot,
            type,
            [reader.MakeByRefType(), typeof(MessagePackSerializerOptions)]
        );
        // In the body, argument 0 is the formatter itself, so the reader is argument 1 and the
        // options are argument 2. The reader comes by reference: its methods work on the caller's
        // own reader and move it forward.
        method.DefineParameter(1, ParameterAttributes.None, "reader");
        method.DefineParameter(2, ParameterAttributes.None, "options");
        il = method.GetILGenerator();
        result = il.DeclareLocal(type, "result");
        count = il.DeclareLocal(typeof(int), "count");
        // Has to be set before the slots are made, because Slot decides by it; Slot also declares
        // locals and so needs the generator.
        constructsFirst = info.ConstructorMembers.Length == 0;
        slots = Array.ConvertAll(info.Members, Slot);
    }

    public void Emit()
    {
        // The nil branch leaves the method before the depth is raised, so it owes no step back.
        EmitNil();
        EmitDepthStep();
        if (info.NeedsResolver)
            resolver = ResolverLookup.EmitResolver(il, OpCodes.Ldarg_2);
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Call, info.HasIntegerKeys ? readArrayHeader : readMapHeader);
        il.Emit(OpCodes.Stloc, count);
        if (constructsFirst)
            EmitNew();
        if (info.HasIntegerKeys)
            EmitReadArray();
        else
            EmitReadMap();
        if (!constructsFirst)
        {
            EmitNew();
            EmitStoreTemporaries();
        }
        // Comes after the last store, so that the object is complete when it is told.
        if (Callbacks.AreWanted(type))
        {
            EmitResult();
            Callbacks.EmitAfter(il, type);
        }
        EmitDepthBack();
        il.Emit(OpCodes.Ldloc, result);
        il.Emit(OpCodes.Ret);
    }

    DeserializeInfo Slot(SerializedMember member)
    {
        if (constructsFirst && member.IsWritable)
            return new DeserializeInfo(member);
        // Only a map needs the flag: in an array the count already shows which keys were present.
        // A constructor argument needs none either, as it is passed in any case, with its type's
        // default when the data lacked it. In the remaining case, where the object is made first
        // but the member cannot be written, the temporary only takes the value off the reader.
        bool knowsWhetherRead = !constructsFirst && !info.HasIntegerKeys && !info.ConstructorMembers.Contains(member);
        return new DeserializeInfo(member)
        {
            Temporary = il.DeclareLocal(member.Type, member.Info.Name),
            WasRead = knowsWhetherRead ? il.DeclareLocal(typeof(bool), "has" + member.Info.Name) : null,
        };
    }

    void EmitNil()
    {
        var present = il.DefineLabel();
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Call, tryReadNil);
        il.Emit(OpCodes.Brfalse, present);
        if (info.IsClass)
        {
            il.Emit(OpCodes.Ldnull);
            il.Emit(OpCodes.Ret);
        }
        else
        {
            il.Emit(OpCodes.Ldstr, "typecode is null, struct not supported");
            il.Emit(OpCodes.Newobj, typeof(MessagePackSerializationException).GetConstructor([typeof(string)])!);
            il.Emit(OpCodes.Throw);
        }
        il.MarkLabel(present);
    }

    void EmitDepthStep()
    {
        // DepthStep raises the reader's depth and throws when the limit of the security settings
        // is passed, which bounds how deep data may nest. EmitDepthBack is the counterpart on the
        // way out.
        il.Emit(OpCodes.Ldarg_2);
        il.EmitCall(getSecurity);
        il.Emit(OpCodes.Ldarg_1);
        il.EmitCall(depthStep);
    }

    void EmitDepthBack()
    {
        il.Emit(OpCodes.Ldarg_1);
        // The address is needed twice, for the getter and for the setter. The stack goes from
        // address, address to address, depth and then to address, depth - 1.
        il.Emit(OpCodes.Dup);
        il.Emit(OpCodes.Call, depth.GetMethod!);
        il.EmitNumber(1);
        il.Emit(OpCodes.Sub);
        il.Emit(OpCodes.Call, depth.SetMethod!);
    }

    void EmitNew()
    {
        // A structure without constructor members is zeroed in place, and info.Constructor is not
        // consulted.
        if (constructsFirst && !info.IsClass)
        {
            il.Emit(OpCodes.Ldloca, result);
            il.Emit(OpCodes.Initobj, type);
            return;
        }
        // ConstructorMembers follows the order of the parameters, so the arguments are pushed in
        // that order. Its members have a temporary, because Slot omits one only when this list is
        // empty.
        foreach (var member in info.ConstructorMembers)
            il.Emit(OpCodes.Ldloc, Array.Find(slots, s => s.Member == member)!.Temporary!);
        access.EmitNew(il, info.Constructor!);
        il.Emit(OpCodes.Stloc, result);
    }

    void EmitReadArray()
    {
        // Keys may have gaps: with 0, 1 and 3, last is 3 and there are four places, of which place
        // 2 skips its value. Without members last is -1, no place exists and each element is
        // skipped.
        int last = slots.Max(s => (int?)s.Member.IntKey) ?? -1;
        var places = Enumerable.Range(0, last + 1).Select(_ => il.DefineLabel()).ToArray();
        il.EmitLoop(count, i =>
        {
            var next = il.DefineLabel();
            il.Emit(OpCodes.Ldloc, i);
            il.EmitSwitch(places);
            // Reached when the index lies beyond the last key, as when the data has more elements
            // than the type knows. The jump behind it keeps this path from running into place 0.
            EmitSkip();
            il.Emit(OpCodes.Br, next);
            for (int key = 0; key <= last; key++)
            {
                il.MarkLabel(places[key]);
                if (Array.Find(slots, s => s.Member.IntKey == key) is { } slot)
                    EmitRead(slot);
                else
                    EmitSkip();
                il.Emit(OpCodes.Br, next);
            }
            il.MarkLabel(next);
        });
    }

    void EmitReadMap()
    {
        var key = il.DeclareLocal(typeof(ReadOnlySpan<byte>), "key");
        var chunk = il.DeclareLocal(typeof(ulong), "chunk");
        var automaton = new AutomataDictionary();
        // The slot's index is stored with the key, and the search hands it back as the member to
        // read.
        for (int i = 0; i < slots.Length; i++)
            automaton.Add(slots[i].Member.StringKey!, i);
        il.EmitLoop(count, _ =>
        {
            var next = il.DefineLabel();
            var unknown = il.DefineLabel();
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Call, readKey);
            il.Emit(OpCodes.Stloc, key);
            automaton.EmitSearchNext(
                il,
                key,
                chunk,
                (_, member) =>
                {
                    EmitRead(slots[member]);
                    il.Emit(OpCodes.Br, next);
                },
                () => il.Emit(OpCodes.Br, unknown)
            );
            il.MarkLabel(unknown);
            // A key that no member has still has a value behind it. Unless that is consumed, the
            // next round would take it for a key.
            EmitSkip();
            il.MarkLabel(next);
        });
    }

    void EmitSkip()
    {
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Call, skip);
    }

    void EmitRead(DeserializeInfo slot)
    {
        if (slot.Temporary is null)
        {
            // EmitStore pushes the object before it asks for the value, so the value is read while
            // its target already lies on the stack.
            access.EmitStore(il, slot.Member.Info, EmitResult, () => EmitReadValue(slot.Member));
            return;
        }
        EmitReadValue(slot.Member);
        il.Emit(OpCodes.Stloc, slot.Temporary);
        if (slot.WasRead is null)
            return;
        il.EmitNumber(1);
        il.Emit(OpCodes.Stloc, slot.WasRead);
    }

    void EmitReadValue(SerializedMember member)
    {
        // A formatter that the member asks for wins over the direct reads, even for a byte[] or a
        // number.
        if (fields.OwnFormatter(member) is null)
        {
            if (member.Type == typeof(byte[]))
            {
                EmitReadBinary();
                return;
            }
            if (Primitives.Reader(member.Type) is { } direct)
            {
                il.Emit(OpCodes.Ldarg_1);
                il.Emit(OpCodes.Call, direct);
                return;
            }
        }
        // Serves members with their own formatter and types without a direct read. The latter need
        // the resolver local, which exists only if info.NeedsResolver was set.
        ResolverLookup.EmitFormatter(il, member, fields, resolver);
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Ldarg_2);
        il.Emit(OpCodes.Callvirt, ResolverLookup.Operation(member.Type, nameof(IMessagePackFormatter<>.Deserialize)));
    }

    void EmitReadBinary()
    {
        // The helper takes the nullable sequence by address, so the result of the read has to pass
        // through a local.
        binary ??= il.DeclareLocal(readBinary.ReturnType, "binary");
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Call, readBinary);
        il.Emit(OpCodes.Stloc, binary);
        il.Emit(OpCodes.Ldloca, binary);
        il.Emit(OpCodes.Call, toArray);
    }

    /// <summary>What the constructor did not take is stored behind it, as far as the data had it.</summary>
    void EmitStoreTemporaries()
    {
        var done = il.DefineLabel();
        // Integer keys must ascend here, because the first key at or above the count ends the
        // whole step. With a count of 2 and keys 0, 1 and 3, the first two are stored and 3 jumps
        // to done.
        foreach (var slot in info.HasIntegerKeys ? [.. slots.OrderBy(s => s.Member.IntKey)] : slots)
        {
            // The && binds tighter than the ||: what cannot be written is passed over in both
            // layouts, while the rest applies to maps only. With integer keys, a writable member
            // that the constructor took is therefore stored once more.
            if (!slot.Member.IsWritable || !info.HasIntegerKeys && (slot.WasRead is null || slot.Member.IsWrittenByConstructor))
                continue;
            var missing = il.DefineLabel();
            if (info.HasIntegerKeys)
            {
                il.EmitNumber(slot.Member.IntKey);
                il.Emit(OpCodes.Ldloc, count);
                il.Emit(OpCodes.Bge, done);
            }
            else
            {
                // A member whose key was absent keeps what the constructor gave it, instead of
                // being overwritten with the temporary's default.
                il.Emit(OpCodes.Ldloc, slot.WasRead!);
                il.Emit(OpCodes.Brfalse, missing);
            }
            access.EmitStore(il, slot.Member.Info, EmitResult, () => il.Emit(OpCodes.Ldloc, slot.Temporary!));
            il.MarkLabel(missing);
        }
        il.MarkLabel(done);
    }

    /// <summary>
    /// A structure is reached through its address, since loading its value would make stores and
    /// calls work on a copy.
    /// </summary>
    void EmitResult() => il.Emit(info.IsClass ? OpCodes.Ldloc : OpCodes.Ldloca, result);
}
