using System.Collections;
using Corvel.Json;

namespace Corvel.Downloads.Manifest;

/// <summary>What the host says of one content file.</summary>
public class ManifestData : IJsonTable
{
    string? _hash;
    string? _date;

    public string? Hash
    {
        get => _hash;
        set => _hash = value;
    }

    /// <summary>As the host writes it; nobody reads it as a date.</summary>
    public string? Date
    {
        get => _date;
        set => _date = value;
    }

    /// <summary>Digest of what a bundle holds; the bundle's own hash changes with the way in which it is packed.</summary>
    public string? Inside { get; private set; }

    internal ManifestData Copy() => (ManifestData)MemberwiseClone();

    /// <summary>The members that say something, as texts.</summary>
    public virtual Hashtable ToHashtable()
    {
        Hashtable table = [];
        AddText(table, "hash", _hash);
        AddText(table, "date", _date);
        return table;
    }

    protected static void AddText(Hashtable table, string name, string? value)
    {
        if (!string.IsNullOrEmpty(value))
            table[name] = value;
    }

    /// <summary>Members that are missing keep their value.</summary>
    public virtual void ParseHashtable(Hashtable ht)
    {
        Hash = TextOf(ht, "hash") ?? Hash;
        Date = TextOf(ht, "date") ?? Date;
        Inside = TextOf(ht, "inside") ?? Inside;
    }

    protected static string? TextOf(Hashtable table, string name) =>
        table[name] is { } value ? Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture) : null;

    /// <summary>Of the same content.</summary>
    public static bool operator ==(ManifestData? a, ManifestData? b) =>
        a is null || b is null ? a is null && b is null : a._hash == b._hash;

    public static bool operator !=(ManifestData? a, ManifestData? b) => !(a == b);

    public override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    public override string ToString()
    {
        var members = ToHashtable().Cast<DictionaryEntry>().Select(member => string.Format("  {0} = {1}", member.Key, member.Value));
        return "[ManifestData\n" + string.Join('\n', members) + "]";
    }
}
