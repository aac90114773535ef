/*
 * Writes a Type as its assembly-qualified name and reads it back through SerializableTypes.Find,
 * so only a type found there comes out of the data.
 */
using MessagePack;
using MessagePack.Formatters;

namespace Corvel.Serialization.MessagePack.Formatters;

sealed class KnownTypeFormatter : IMessagePackFormatter<Type?>
{
    public void Serialize(ref MessagePackWriter writer, Type? value, MessagePackSerializerOptions options) =>
        writer.Write(value?.AssemblyQualifiedName);

    /// <summary>
    /// Nil gives null; a name that is not found throws.
    /// </summary>
    public Type? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) =>
        reader.ReadString() is not { } name
            ? null
            : SerializableTypes.Find(name)
                ?? throw new MessagePackSerializationException(
                    $"The type '{name}' is unknown. Types that data may name are registered with {nameof(SerializableTypes)}."
                );
}
