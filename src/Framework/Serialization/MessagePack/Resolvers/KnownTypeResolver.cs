using Corvel.Serialization.MessagePack.Formatters;
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Resolvers;

/// <summary>Types as values. The library's own formatter would load whatever type the data name.</summary>
sealed class KnownTypeResolver : IFormatterResolver
{
    public static readonly KnownTypeResolver Instance = new();

    public IMessagePackFormatter<T>? GetFormatter<T>() => FormatterCache<T>.Formatter;

    static class FormatterCache<T>
    {
        public static readonly IMessagePackFormatter<T>? Formatter =
            typeof(T) == typeof(Type) ? (IMessagePackFormatter<T>)(object)new KnownTypeFormatter() : null;
    }
}
