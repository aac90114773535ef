/*
 * Writes an unmanaged value as a MessagePack array of its numbers and reads it back, by viewing
 * the value's memory as a span of TNumber. Order and count come from the memory layout of T, so
 * changing its fields changes the stored form.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Formatters;

/// <summary>A value that consists of equal numbers, as the array of these numbers.</summary>
sealed class NumbersFormatter<T, TNumber> : IMessagePackFormatter<T>
    where T : unmanaged
    where TNumber : unmanaged
{
    public void Serialize(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options)
    {
        // Example: a T of 16 bytes seen as float gives 16 / 4 = 4 numbers.
        var numbers = MemoryMarshal.Cast<T, TNumber>(new Span<T>(ref value));
        writer.WriteArrayHeader(numbers.Length);
        foreach (var number in numbers)
        {
            // Float and int have their own branch; another TNumber must be one byte in size, or
            // BitCast throws.
            if (typeof(TNumber) == typeof(float))
                writer.Write(Unsafe.BitCast<TNumber, float>(number));
            else if (typeof(TNumber) == typeof(int))
                writer.Write(Unsafe.BitCast<TNumber, int>(number));
            else
                writer.Write(Unsafe.BitCast<TNumber, byte>(number));
        }
    }

    public T Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        T value = default;
        // The span lies over the local value, so what the loop assigns fills the result in place.
        var numbers = MemoryMarshal.Cast<T, TNumber>(new Span<T>(ref value));
        int count = reader.ReadArrayHeader();
        if (count != numbers.Length)
            throw new MessagePackSerializationException($"{typeof(T).Name} has {numbers.Length} numbers, not {count}.");
        foreach (ref var number in numbers)
        {
            if (typeof(TNumber) == typeof(float))
                number = Unsafe.BitCast<float, TNumber>(reader.ReadSingle());
            else if (typeof(TNumber) == typeof(int))
                number = Unsafe.BitCast<int, TNumber>(reader.ReadInt32());
            else
                number = Unsafe.BitCast<byte, TNumber>(reader.ReadByte());
        }
        return value;
    }
}
