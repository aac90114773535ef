/*
 * Contract for asynchronous serializers, with the type given at compile time or at run time; the
 * stream must stay open until the returned task has ended.
 */
namespace Corvel.Serialization;

/// <summary>Reads and writes a stream while the caller goes on.</summary>
public interface IAsyncSerializer
{
    Task<T?> ReadObjectAsync<T>(Stream stream, CancellationToken cancellationToken = default);

    Task<object?> ReadObjectAsync(Type type, Stream stream, CancellationToken cancellationToken = default);

    Task WriteObjectAsync<T>(Stream stream, T? graph, CancellationToken cancellationToken = default);

    Task WriteObjectAsync(Type type, Stream stream, object? graph, CancellationToken cancellationToken = default);
}
