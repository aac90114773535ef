/*
 * Turns objects into UTF-8 JSON and back through Newtonsoft.Json, indented by default. The generic
 * and the byte array methods lead to ReadObject and WriteObject with a Type, which create a fresh
 * library serializer from the stored settings. Reading also tells KnownTypesBinder which type is
 * wanted, so that type names in the data are resolved against it and SerializableTypes.
 */
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;
using Library = Newtonsoft.Json.JsonSerializer;

namespace Corvel.Serialization.Json;

/// <summary>Writes JSON that keeps types and references. Every operation closes the stream it is given.</summary>
public sealed class JsonSerializer : ISerializer
{
    internal static readonly DefaultContractResolver s_defaultContractResolver = new ContractResolver
    {
        SerializeCompilerGeneratedMembers = true,
        IgnoreSerializableAttribute = false,
    };
    static readonly JsonSerializerSettings s_defaultSettings = new()
    {
        ContractResolver = s_defaultContractResolver,
        Formatting = Formatting.Indented,
        MaxDepth = 1500, // by itself it would not read every long chain that it has written
        MissingMemberHandling = MissingMemberHandling.Ignore,
        PreserveReferencesHandling = PreserveReferencesHandling.All,
        ReferenceLoopHandling = ReferenceLoopHandling.Ignore,
        TypeNameHandling = TypeNameHandling.All,
        TypeNameAssemblyFormatHandling = TypeNameAssemblyFormatHandling.Simple,
    };
    /// <summary>
    /// The argument false leaves out the byte order mark.
    /// </summary>
    static readonly UTF8Encoding s_encoding = new(false);
    readonly JsonSerializerSettings _settings;

    public JsonSerializer()
        : this(s_defaultSettings) { }

    public JsonSerializer(JsonSerializerSettings settings)
    {
        ArgumentNullException.ThrowIfNull(settings);
        // Works on a copy, so the caller's settings stay as they are. A binder given there is
        // kept, otherwise KnownTypesBinder is used. The library takes the first converter that
        // fits, so the caller's converters go before TypeConverter.
        _settings = new JsonSerializerSettings(settings)
        {
            SerializationBinder = settings.SerializationBinder ?? KnownTypesBinder.Instance,
            Converters = [.. settings.Converters, new TypeConverter()],
        };
    }

    public T? FromBytes<T>(byte[] bytes) => (T?)FromBytes(typeof(T), bytes);

    public object? FromBytes(Type type, byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(bytes);
        using var stream = new MemoryStream(bytes);
        return ReadObject(type, stream);
    }

    public T? ReadObject<T>(Stream stream) => (T?)ReadObject(typeof(T), stream);

    public object? ReadObject(Type type, Stream stream)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(stream);
        using var text = new StreamReader(stream, s_encoding);
        using var json = new JsonTextReader(text);
        // The wanted type is kept per thread, so the whole reading has to happen inside this
        // block; its end restores the type of an outer read.
        using (KnownTypesBinder.Want(type))
            return Serializer().Deserialize(json, type);
    }

    public byte[] ToBytes<T>(T graph) => ToBytes(typeof(T), graph!);

    public byte[] ToBytes(Type type, object graph)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(graph);
        using var stream = new MemoryStream();
        WriteObject(type, stream, graph);
        // WriteObject has closed the stream by now, which also flushed the text; ToArray still
        // works on a closed MemoryStream.
        return stream.ToArray();
    }

    public void WriteObject<T>(Stream stream, T? graph) => WriteObject(typeof(T), stream, graph);

    public void WriteObject(Type type, Stream stream, object? graph)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(stream);
        // The fixed line ending keeps indented output the same on each operating system.
        using var text = new StreamWriter(stream, s_encoding) { NewLine = "\n" };
        using var json = new JsonTextWriter(text);
        Serializer().Serialize(json, graph, type);
    }

    /// <summary>One for each operation: it counts its references from 1.</summary>
    Library Serializer() => Library.Create(_settings);
}
