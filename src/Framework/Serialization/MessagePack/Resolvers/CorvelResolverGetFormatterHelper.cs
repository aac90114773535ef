/*
 * Maps AssetKey, its array and its list to one shared formatter each, by exact type; null for
 * others sends the library on to the next resolver.
 */
using Corvel.Serialization.MessagePack.Formatters;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Resolvers;

static class CorvelResolverGetFormatterHelper
{
    static readonly Dictionary<Type, object> FormatterMap = new()
    {
        { typeof(AssetKey), new AssetReferenceFormatter() },
        { typeof(AssetKey[]), new ArrayFormatter<AssetKey>() },
        { typeof(List<AssetKey>), new ListFormatter<AssetKey>() },
    };

    public static object? GetFormatter(Type t)
    {
        ArgumentNullException.ThrowIfNull(t);
        return FormatterMap.GetValueOrDefault(t);
    }
}
