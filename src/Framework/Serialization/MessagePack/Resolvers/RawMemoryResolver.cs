/*
 * Hands out a RawMemoryFormatter for ten array types, each with its own extension type code.
 * FormatterCache looks a type up once and keeps the answer; null leaves other arrays to the
 * resolvers further down the chain.
 */
using Corvel.Serialization.MessagePack.Formatters;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Resolvers;

/// <summary>Arrays that are written as they lie in memory.</summary>
sealed class RawMemoryResolver : IFormatterResolver
{
    public static readonly RawMemoryResolver Instance = new();

    /// <summary>
    /// The codes are part of the stored data, and the formatter refuses a code that is not its own.
    /// Keep them as they are and give a new type an unused one: int[] and float[] both have
    /// elements of 4 bytes, and only 37 and 38 tell them apart.
    /// </summary>
    static readonly Dictionary<Type, object> s_formatters = new()
    {
        { typeof(Vector2[]), new RawMemoryFormatter<Vector2>(30) },
        { typeof(Vector3[]), new RawMemoryFormatter<Vector3>(31) },
        { typeof(Vector4[]), new RawMemoryFormatter<Vector4>(32) },
        { typeof(Quaternion[]), new RawMemoryFormatter<Quaternion>(33) },
        { typeof(Color[]), new RawMemoryFormatter<Color>(34) },
        { typeof(Box[]), new RawMemoryFormatter<Box>(35) },
        { typeof(Area[]), new RawMemoryFormatter<Area>(36) },
        { typeof(int[]), new RawMemoryFormatter<int>(37) },
        { typeof(float[]), new RawMemoryFormatter<float>(38) },
        { typeof(double[]), new RawMemoryFormatter<double>(39) },
    };

    public IMessagePackFormatter<T>? GetFormatter<T>() => FormatterCache<T>.Formatter;

    static class FormatterCache<T>
    {
        public static readonly IMessagePackFormatter<T>? Formatter = (IMessagePackFormatter<T>?)s_formatters.GetValueOrDefault(typeof(T));
    }
}
