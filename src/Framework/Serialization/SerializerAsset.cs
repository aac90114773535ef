/*
 * Wraps a serializer in a data asset by forwarding each call to it, including most of the argument
 * checks. A concrete asset only has to name the serializer, as MessagePackSerializerAsset does.
 */
namespace Corvel.Serialization;

/// <summary>A serializer as a data asset, so that documents can choose the one that a store uses.</summary>
public abstract class SerializerAsset<TSerializer> : DataAsset, ISerializer
    where TSerializer : ISerializer, new()
{
    /// <summary>
    /// Each asset makes its own with the parameterless constructor, so a MessagePackSerializer here
    /// works with the library's default options.
    /// </summary>
    readonly TSerializer _serializer = new();

    public T? FromBytes<T>(byte[] bytes) => _serializer.FromBytes<T>(bytes);

    public object? FromBytes(Type type, byte[] bytes) => _serializer.FromBytes(type, bytes);

    public T? ReadObject<T>(Stream stream) => _serializer.ReadObject<T>(stream);

    public object? ReadObject(Type type, Stream stream) => _serializer.ReadObject(type, stream);

    public byte[] ToBytes<T>(T graph) => _serializer.ToBytes(graph);

    public byte[] ToBytes(Type type, object graph) => _serializer.ToBytes(type, graph);

    public void WriteObject<T>(Stream stream, T? graph) => _serializer.WriteObject(stream, graph);

    public void WriteObject(Type type, Stream stream, object? graph)
    {
        ArgumentNullException.ThrowIfNull(stream);
        _serializer.WriteObject(type, stream, graph);
    }
}
