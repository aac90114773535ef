/*
 * Stores a type as two strings, its name and its assembly's name, which serializers can write.
 * Conversion from Type fills them in; conversion back joins them with ToString and asks
 * SerializableTypes, so an unregistered type comes back as null. Equality and hash code both work
 * on the strings, ignoring case, and never load a type.
 */
using System.Runtime.Serialization;

namespace Corvel.Serialization;

/// <summary>A type as stored data name it. It leads back only to types that <see cref="SerializableTypes"/> knows.</summary>
[Authored]
[Serializable]
[DataContract]
public sealed class SerializableType : IEquatable<SerializableType>
{
    [Authored]
    string? _assemblyName;

    [Authored]
    string? _typeName;

    /// <summary>
    /// Leaves both names null, which converts back to no type.
    /// </summary>
    public SerializableType() { }

    public SerializableType(Type value)
    {
        ArgumentNullException.ThrowIfNull(value);
        // The display name contains the version, but the lookup goes by the assembly's simple
        // name, so a later version of the assembly still leads to the type.
        _assemblyName = value.Assembly.FullName;
        _typeName = value.FullName;
    }

    /// <summary>The assembly's full display name.</summary>
    [DataMember]
    public string? AssemblyName
    {
        get => _assemblyName;
        set => _assemblyName = value;
    }

    /// <summary>The type's name with its namespace.</summary>
    [DataMember]
    public string? TypeName
    {
        get => _typeName;
        set => _typeName = value;
    }

    public static implicit operator SerializableType(Type value) => new(value);

    public static implicit operator Type?(SerializableType? value)
    {
        string text = value?.ToString() ?? ",";
        // Incomplete names never reach the lookup. A null value gives ",", a missing type name
        // gives text such as ", Corvel.Engine", and a missing assembly name leaves the blank after
        // the comma at the end.
        return text.StartsWith(',') || text.EndsWith(' ') ? null : SerializableTypes.Find(text);
    }

    public static bool operator ==(SerializableType? a, SerializableType? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(SerializableType? a, SerializableType? b) => !(a == b);

    public bool Equals(SerializableType? other) =>
        other is not null
        && string.Equals(_assemblyName, other._assemblyName, StringComparison.OrdinalIgnoreCase)
        && string.Equals(_typeName, other._typeName, StringComparison.OrdinalIgnoreCase);

    public override bool Equals(object? obj) => obj is not null && Equals((SerializableType)obj);

    /// <summary>
    /// Names that differ only in case are equal and so must have equal hashes, which is why Hash
    /// ignores case too. Overflow wraps around.
    /// </summary>
    public override int GetHashCode()
    {
        unchecked
        {
            int hash = 17 * 23;
            hash = hash * 23 + Hash(_assemblyName);
            return hash * 23 + Hash(_typeName);
        }
    }

    public override string ToString() => $"{_typeName}, {_assemblyName}";

    static int Hash(string? name) => name is null ? 0 : StringComparer.OrdinalIgnoreCase.GetHashCode(name);
}
