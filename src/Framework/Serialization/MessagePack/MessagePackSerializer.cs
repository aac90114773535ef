/*
 * Passes every call on to the MessagePack library, which the alias Library names because this
 * class bears the same name as the library's own. The static constructor runs once, before the
 * first instance exists, and sets up the process-wide chain of resolvers and the default options.
 * An instance holds only its options; when these are null, the library falls back on its defaults.
 */
using Corvel.Serialization.MessagePack.Resolvers;
using MessagePack;
using MessagePack.Resolvers;
using Library = MessagePack.MessagePackSerializer;

namespace Corvel.Serialization.MessagePack;

/// <summary>
/// Writes MessagePack, small and fast. Streams stay open, behind the record that was read; one that cannot seek holds a single record.
/// </summary>
public sealed class MessagePackSerializer : ISerializer, IAsyncSerializer
{
    const int DeepestObject = 500; // a damaged file must not overflow the stack

    readonly MessagePackSerializerOptions? _options;

    static MessagePackSerializer()
    {
        // The first resolver that has a formatter for a type wins, so the order decides the stored
        // format. KnownTypeResolver, NativeGuidResolver and RawMemoryResolver must stand before
        // the standard resolver, which has its own answers for Type, Guid and arrays such as
        // int[]. Moving a link can make existing data unreadable.
        IFormatterResolver[] chain =
        [
            .. GetAotResolvers() ?? [],
            CorvelResolver.Instance,
            KnownTypeResolver.Instance,
            NativeGuidResolver.Instance,
            EngineTypesResolver.Instance,
            RawMemoryResolver.Instance,
            StandardResolverAllowPrivate.Instance,
            .. GetAotGenericResolvers() ?? [],
            DynamicGenericResolver.Instance,
        ];
        try
        {
            // Register comes first: when it throws, the default options are left alone as well.
            StaticCompositeResolver.Instance.Register(chain);
            Library.DefaultOptions = MessagePackSerializerOptions
                .Standard.WithResolver(StaticCompositeResolver.Instance)
                .WithSecurity(MessagePackSecurity.TrustedData.WithMaximumObjectGraphDepth(DeepestObject));
        }
        catch (InvalidOperationException)
        {
            // The library has been used before and keeps the chain that it has.
        }
    }

    /// <summary>
    /// SerializerAsset needs this constructor for its new() constraint; one with an optional or
    /// nullable parameter would not satisfy it.
    /// </summary>
    public MessagePackSerializer() { }

    /// <summary>
    /// Without options it uses the library's default ones, which hold the layer's own formatters and trust what they read.
    /// </summary>
    public MessagePackSerializer(MessagePackSerializerOptions? options) => _options = options;

    public T? FromBytes<T>(byte[] bytes)
    {
        // A null array would otherwise turn silently into empty memory and fail later as data that
        // end too soon.
        ArgumentNullException.ThrowIfNull(bytes);
        return Library.Deserialize<T>(bytes, _options);
    }

    public object? FromBytes(Type type, byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(bytes);
        return Library.Deserialize(type, bytes, _options);
    }

    /// <summary>
    /// The library may read beyond the record and then seeks back, where the stream can seek.
    /// Records written one after the other can thus be read by repeated calls.
    /// </summary>
    public T? ReadObject<T>(Stream stream)
    {
        ArgumentNullException.ThrowIfNull(stream);
        return Library.Deserialize<T>(stream, _options);
    }

    public object? ReadObject(Type type, Stream stream)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(stream);
        return Library.Deserialize(type, stream, _options);
    }

    /// <summary>
    /// As an async method it reports a null stream through the task, whereas WriteObjectAsync
    /// throws at the call. The continuation does not return to the caller's context.
    /// </summary>
    public async Task<T?> ReadObjectAsync<T>(Stream stream, CancellationToken cancellationToken = default)
    {
        ArgumentNullException.ThrowIfNull(stream);
        return await Library.DeserializeAsync<T>(stream, _options, cancellationToken).ConfigureAwait(false);
    }

    public async Task<object?> ReadObjectAsync(Type type, Stream stream, CancellationToken cancellationToken = default)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(stream);
        return await Library.DeserializeAsync(type, stream, _options, cancellationToken).ConfigureAwait(false);
    }

    /// <summary>
    /// Null is refused here, while WriteObject accepts it and writes nil.
    /// </summary>
    public byte[] ToBytes<T>(T graph)
    {
        ArgumentNullException.ThrowIfNull(graph);
        return Library.Serialize(graph, _options);
    }

    /// <summary>
    /// The given type selects the formatter, not the runtime type of the graph.
    /// </summary>
    public byte[] ToBytes(Type type, object graph)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(graph);
        return Library.Serialize(type, graph, _options);
    }

    public void WriteObject<T>(Stream stream, T? graph)
    {
        ArgumentNullException.ThrowIfNull(stream);
        Library.Serialize(stream, graph, _options);
    }

    public void WriteObject(Type type, Stream stream, object? graph)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(stream);
        Library.Serialize(type, stream, graph, _options);
    }

    public Task WriteObjectAsync<T>(Stream stream, T? graph, CancellationToken cancellationToken = default)
    {
        ArgumentNullException.ThrowIfNull(stream);
        return Library.SerializeAsync(stream, graph, _options, cancellationToken);
    }

    public Task WriteObjectAsync(Type type, Stream stream, object? graph, CancellationToken cancellationToken = default)
    {
        ArgumentNullException.ThrowIfNull(type);
        ArgumentNullException.ThrowIfNull(stream);
        return Library.SerializeAsync(type, stream, graph, _options, cancellationToken);
    }

    /// <summary>
    /// Without a compiled resolver the result is null, and the chain simply gets no link here.
    /// </summary>
    static IReadOnlyList<IFormatterResolver>? GetAotResolvers() => CompiledFormatters.Resolver("AotResolver") is { } made ? [made] : null;

    /// <summary>
    /// These come behind the standard resolver and so serve only types for which no earlier link
    /// has a formatter.
    /// </summary>
    static IReadOnlyList<IFormatterResolver>? GetAotGenericResolvers() =>
        CompiledFormatters.Resolver("AotGenericResolver") is { } made ? [made] : null;
}
