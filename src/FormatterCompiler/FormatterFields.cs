/*
 * Emits the parameterless constructor of a formatter together with the fields it fills. With
 * string keys it prepares an array of encoded member names; for a member with a formatter
 * attribute it makes an instance and keeps it in a field of its own. OwnFormatter then tells the
 * emitting code which field belongs to a member, or null if it has none. The whole work is done
 * when this object is constructed, so lookups are complete from then on.
 */
using System.Reflection;
using System.Reflection.Emit;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Internal;

namespace Corvel.FormatterCompiler;

/// <summary>What a formatter prepares once: the encoded names of its members, and the formatters that single members ask for.</summary>
sealed class FormatterFields
{
    readonly Dictionary<SerializedMember, FieldInfo> ownFormatters = [];

    public FormatterFields(TypeBuilder formatter, SerializationInfo info)
    {
        StringByteKeys = formatter.DefineField("stringByteKeys", typeof(byte[][]), FieldAttributes.Private | FieldAttributes.InitOnly);
        var il = formatter.DefineConstructor(MethodAttributes.Public, CallingConventions.Standard, Type.EmptyTypes).GetILGenerator();
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Call, typeof(object).GetConstructor(Type.EmptyTypes)!);
        // Only readable members get an entry, so a position here counts readable members and can
        // differ from the index in info.Members: if the second of three is not readable, the third
        // has entry 1. With integer keys the field stays null.
        if (!info.HasIntegerKeys)
            EmitKeys(il, [.. info.Members.Where(m => m.IsReadable).Select(m => m.StringKey!)]);
        foreach (var member in info.Members)
            if (member.Formatter is { } wanted)
                EmitOwnFormatter(il, formatter, member, wanted);
        il.Emit(OpCodes.Ret);
    }

    public FieldBuilder StringByteKeys { get; }

    public FieldInfo? OwnFormatter(SerializedMember member) => ownFormatters.GetValueOrDefault(member);

    void EmitKeys(ILGenerator il, string[] keys)
    {
        il.Emit(OpCodes.Ldarg_0);
        il.EmitNumber(keys.Length);
        il.Emit(OpCodes.Newarr, typeof(byte[]));
        for (int i = 0; i < keys.Length; i++)
        {
            // Storing an element consumes the array reference; the copy keeps one on the stack for
            // the next round and finally for the field.
            il.Emit(OpCodes.Dup);
            il.EmitNumber(i);
            il.Emit(OpCodes.Ldstr, keys[i]);
            il.Emit(OpCodes.Call, typeof(CodeGenHelpers).GetMethod(nameof(CodeGenHelpers.GetEncodedStringBytes))!);
            il.Emit(OpCodes.Stelem_Ref);
        }
        il.Emit(OpCodes.Stfld, StringByteKeys);
    }

    void EmitOwnFormatter(ILGenerator il, TypeBuilder formatter, SerializedMember member, MessagePackFormatterAttribute wanted)
    {
        object?[] arguments = wanted.Arguments ?? [];
        _ = Activator.CreateInstance(wanted.FormatterType, arguments); // what cannot be made fails here, not in the game
        // The parameter types must equal the argument types exactly and in order; First throws if
        // no public constructor fits.
        var constructor = wanted
            .FormatterType.GetConstructors()
            .First(c => c.GetParameters().Select(p => p.ParameterType).SequenceEqual(arguments.Select(a => a!.GetType())));
        var field = formatter.DefineField(
            $"formatterOf{member.Info.Name}",
            typeof(IMessagePackFormatter<>).MakeGenericType(member.Type),
            FieldAttributes.Private | FieldAttributes.InitOnly
        );
        // The formatter goes on the stack below the arguments, so that it is still there for the
        // field store once Newobj has replaced them with the new instance.
        il.Emit(OpCodes.Ldarg_0);
        foreach (object? argument in arguments)
            EmitConstant(il, argument!);
        il.Emit(OpCodes.Newobj, constructor);
        il.Emit(OpCodes.Stfld, field);
        ownFormatters[member] = field;
    }

    static void EmitConstant(ILGenerator il, object value)
    {
        switch (value)
        {
            case string text:
                il.Emit(OpCodes.Ldstr, text);
                break;
            case Type type:
                il.EmitType(type);
                break;
            case float number:
                il.Emit(OpCodes.Ldc_R4, number);
                break;
            case double number:
                il.Emit(OpCodes.Ldc_R8, number);
                break;
            case long number:
                il.Emit(OpCodes.Ldc_I8, number);
                break;
            case ulong number:
                il.EmitNumber(number);
                break;
            default:
                // IL has no integer constants narrower than 32 bits on its stack, so the small
                // types share this path: true is loaded as 1, 'A' as 65 and an enum value as its
                // number.
                il.EmitNumber(Convert.ToInt32(value));
                break;
        }
    }
}
