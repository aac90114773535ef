/*
 * Copies an array of unmanaged elements as one block of memory into a MessagePack extension value,
 * and back. Serialize writes nil, or a header, the byte count, the byte order flag and the bytes;
 * Deserialize reads them in the same order and checks code, flag and count before it makes the
 * array. The two methods have to change together.
 */
using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Formatters;

/// <summary>An array as an extension value: its length in bytes, `true` for little-endian, and its bytes.</summary>
sealed class RawMemoryFormatter<T>(sbyte typeCode) : IMessagePackFormatter<T[]?>
    where T : unmanaged
{
    public void Serialize(ref MessagePackWriter writer, T[]? value, MessagePackSerializerOptions options)
    {
        if (value is null)
        {
            writer.WriteNil();
            return;
        }
        var bytes = MemoryMarshal.AsBytes(value.AsSpan());
        // The header needs the size of all that follows: the encoded count, one byte for the flag,
        // and the elements. An int[3] has 12 bytes and a count of one byte, which makes 1 + 1 + 12
        // = 14.
        int length = MessagePackWriter.GetEncodedLength(bytes.Length) + 1 + bytes.Length;
        writer.WriteExtensionFormatHeader(new ExtensionHeader(typeCode, length));
        writer.Write(bytes.Length);
        writer.Write(true);
        writer.WriteRaw(bytes);
    }

    public T[]? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        if (reader.TryReadNil())
            return null;
        var header = reader.ReadExtensionFormatHeader();
        if (header.TypeCode != typeCode)
            throw new MessagePackSerializationException(
                $"An array of {typeof(T).Name} has the type code {typeCode}, not {header.TypeCode}."
            );
        int length = reader.ReadInt32();
        bool isLittleEndian = reader.ReadBoolean();
        // With int elements a length of 10 is refused, as 10 % 4 is 2, while 0 passes and gives an
        // empty array.
        if (!isLittleEndian || length < 0 || length % Unsafe.SizeOf<T>() != 0)
            throw new MessagePackSerializationException($"An array of {typeof(T).Name} is damaged.");
        var bytes = reader.ReadRaw(length); // fails before anything is made for a length that the data do not have
        var value = new T[length / Unsafe.SizeOf<T>()];
        bytes.CopyTo(MemoryMarshal.AsBytes(value.AsSpan()));
        return value;
    }
}
