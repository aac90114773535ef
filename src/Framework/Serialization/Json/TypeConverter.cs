/*
 * Lets JsonSerializer write a Type as its assembly-qualified name and get it back through
 * SerializableTypes.Find.
 */
using Newtonsoft.Json;

namespace Corvel.Serialization.Json;

/// <summary>Types as values: the library's text form, but only registered types are read.</summary>
sealed class TypeConverter : JsonConverter<Type>
{
    public override void WriteJson(JsonWriter writer, Type? value, Newtonsoft.Json.JsonSerializer serializer) =>
        writer.WriteValue(value?.AssemblyQualifiedName);

    public override Type? ReadJson(
        JsonReader reader,
        Type objectType,
        Type? existingValue,
        bool hasExistingValue,
        Newtonsoft.Json.JsonSerializer serializer
    )
    {
        // A JSON null has no string value and yields null; another token without one, such as the
        // number 5, throws.
        if (reader.Value is not string name)
            return reader.TokenType == JsonToken.Null ? null : throw new JsonSerializationException("A type's name is expected.");
        return SerializableTypes.Find(name) ?? throw new JsonSerializationException($"The type '{name}' is unknown.");
    }
}
