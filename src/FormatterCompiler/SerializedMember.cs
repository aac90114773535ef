/*
 * Takes a snapshot of one serialized member, reading its details by name from an untyped object
 * when constructed. The names are plain strings, so the compiler does not notice if they stop
 * matching that object.
 */
using System.Reflection;
using MessagePack;

namespace Corvel.FormatterCompiler;

/// <summary>A field or property that takes part.</summary>
sealed class SerializedMember(object member, MemberInfo info)
{
    /// <summary>
    /// The reflection handle is what SerializeMethod passes on to load the member's value.
    /// </summary>
    public MemberInfo Info { get; } = info;
    public Type Type { get; } = SerializationInfo.Get<Type>(member, "Type");
    public int IntKey { get; } = SerializationInfo.Get<int>(member, "IntKey");
    public string? StringKey { get; } = SerializationInfo.Get<string?>(member, "StringKey");
    public bool IsReadable { get; } = SerializationInfo.Get<bool>(member, "IsReadable");
    public bool IsWritable { get; } = SerializationInfo.Get<bool>(member, "IsWritable");
    public bool IsWrittenByConstructor { get; } = SerializationInfo.Get<bool>(member, "IsWrittenByConstructor");

    /// <summary>Names a formatter for this member alone.</summary>
    public MessagePackFormatterAttribute? Formatter { get; } = info.GetCustomAttribute<MessagePackFormatterAttribute>(true);
}
