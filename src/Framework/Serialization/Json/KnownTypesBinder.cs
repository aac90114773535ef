using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Corvel.Serialization.Json;

/// <summary>Resolves "$type" to what the caller wants or <see cref="SerializableTypes"/> knows, and to nothing else.</summary>
sealed class KnownTypesBinder : DefaultSerializationBinder
{
    public static readonly KnownTypesBinder Instance = new();

    [ThreadStatic]
    static Type? t_wanted;

    /// <summary>For what this thread reads until the result is disposed.</summary>
    public static Reading Want(Type type)
    {
        var outer = t_wanted;
        t_wanted = type;
        return new Reading(outer);
    }

    public override Type BindToType(string? assemblyName, string typeName) =>
        SerializableTypes.Find($"{typeName}, {assemblyName}", t_wanted ?? typeof(object))
        ?? throw new JsonSerializationException(
            $"The type '{typeName}, {assemblyName}' is unknown. Types that data may name are registered with {nameof(SerializableTypes)}."
        );

    public readonly struct Reading(Type? outer) : IDisposable
    {
        public void Dispose() => t_wanted = outer;
    }
}
