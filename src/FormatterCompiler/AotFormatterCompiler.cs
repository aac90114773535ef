using System.Globalization;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using MessagePack.Formatters;

namespace Corvel.FormatterCompiler;

/// <summary>Makes the class that writes and reads one data type.</summary>
public sealed class AotFormatterCompiler
{
    /// <summary>None for a type that is not marked as data.</summary>
    public TypeBuilder? CreateType(ModuleBuilder module, Type type)
    {
        ArgumentNullException.ThrowIfNull(module);
        ArgumentNullException.ThrowIfNull(type);
        if (SerializationInfo.Of(type) is not { } info)
            return null;
        var formatter = module.DefineType(
            $"{module.Namespace}.{ToFormatterTypeName(type)}",
            TypeAttributes.Public | TypeAttributes.Sealed | TypeAttributes.BeforeFieldInit,
            typeof(object),
            [typeof(IMessagePackFormatter<>).MakeGenericType(type)]
        );
        var fields = new FormatterFields(formatter, info);
        var access = new MemberAccess(formatter);
        new SerializeMethod(formatter, type, info, fields, access).Emit();
        new DeserializeMethod(formatter, type, info, fields, access).Emit();
        return formatter;
    }

    /// <summary>The type's own name and a number that tells it from its namesakes, the same in every build.</summary>
    public static string ToFormatterTypeName(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        byte[] digest = SHA256.HashData(Encoding.UTF8.GetBytes(type.FullName!));
        uint number = 0;
        foreach (uint word in MemoryMarshal.Cast<byte, uint>(digest))
            number ^= word;
        return string.Format(CultureInfo.InvariantCulture, "{0}Formatter{1}", type.Name, number).Replace("`", "");
    }
}
