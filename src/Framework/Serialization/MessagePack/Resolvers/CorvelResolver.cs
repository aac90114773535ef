/*
 * Fetches the formatter for a type from CorvelResolverGetFormatterHelper once and keeps the
 * answer, null included, in a static field per type, so that later requests need no dictionary
 * lookup.
 */
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Resolvers;

/// <summary>References to assets, alone, in arrays and in lists.</summary>
sealed class CorvelResolver : IFormatterResolver
{
    public static readonly CorvelResolver Instance = new();

    CorvelResolver() { }

    public IMessagePackFormatter<T>? GetFormatter<T>() => FormatterCache<T>.Formatter;

    static class FormatterCache<T>
    {
        public static readonly IMessagePackFormatter<T>? Formatter = (IMessagePackFormatter<T>?)
            CorvelResolverGetFormatterHelper.GetFormatter(typeof(T));
    }
}
