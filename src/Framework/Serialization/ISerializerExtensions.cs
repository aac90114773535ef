namespace Corvel.Serialization.Extensions;

/// <summary>An object together with its type, for readers that do not know what was written.</summary>
public static class ISerializerExtensions
{
    /// <summary>The type must be known to <see cref="SerializableTypes"/>.</summary>
    public static object? ReadTypeless(this ISerializer self, Stream stream)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(stream);
        var type = self.ReadObject<Type>(stream);
        return type is null ? null : self.ReadObject(type, stream);
    }

    /// <summary>Writes two records one after the other: the serializer has to leave the stream open.</summary>
    public static void WriteTypeless(this ISerializer self, Stream stream, object graph)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(stream);
        ArgumentNullException.ThrowIfNull(graph);
        var type = graph.GetType();
        self.WriteObject<Type>(stream, type);
        self.WriteObject(type, stream, graph);
    }
}
