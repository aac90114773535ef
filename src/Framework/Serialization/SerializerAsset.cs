namespace Corvel.Serialization;

/// <summary>A serializer as a data asset, so that documents can choose the one that a store uses.</summary>
public abstract class SerializerAsset<TSerializer> : DataAsset, ISerializer
    where TSerializer : ISerializer, new()
{
    readonly TSerializer _serializer = new();

    public T? FromBytes<T>(byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(bytes);
        return _serializer.FromBytes<T>(bytes);
    }

    public object? FromBytes(Type type, byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(bytes);
        return _serializer.FromBytes(type, bytes);
    }

    public T? ReadObject<T>(Stream stream)
    {
        ArgumentNullException.ThrowIfNull(stream);
        return _serializer.ReadObject<T>(stream);
    }

    public object? ReadObject(Type type, Stream stream)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(stream);
        return _serializer.ReadObject(type, stream);
    }

    public byte[] ToBytes<T>(T graph)
    {
        ArgumentNullException.ThrowIfNull(graph);
        return _serializer.ToBytes(graph);
    }

    public byte[] ToBytes(Type type, object graph)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(graph);
        return _serializer.ToBytes(type, graph);
    }

    public void WriteObject<T>(Stream stream, T? graph)
    {
        ArgumentNullException.ThrowIfNull(stream);
        _serializer.WriteObject(stream, graph);
    }

    public void WriteObject(Type type, Stream stream, object? graph)
    {
        ArgumentNullException.ThrowIfNull(stream);
        _serializer.WriteObject(type, stream, graph);
    }
}
