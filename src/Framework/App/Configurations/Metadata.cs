using System.Collections;
using Corvel.Extensions;

namespace Corvel.Configurations;

/// <summary>The version that a document bears.</summary>
public sealed class Metadata
{
    public const string Key = "Metadata";
    public const string VersionKey = "Version";
    static readonly Version s_defaultVersion = new(0, 0);
    Version _version = s_defaultVersion;

    public event Action<Version, Version>? VersionChanged;
    public Version Version
    {
        get => _version;
        set => SetVersion(value);
    }

    public void Load(Hashtable content)
    {
        if (content.GetValue<Hashtable?>(Key) is not { } own || own.GetValue<string?>(VersionKey) is not { Length: > 0 } text)
            return;
        SetVersion(Version.TryParse(text, out var version) ? version : new Version(0, 0, 0));
    }

    public void SetVersion(Version version)
    {
        ArgumentNullException.ThrowIfNull(version);
        if (version == _version)
            return;
        var previous = _version;
        _version = version;
        if (!ReferenceEquals(previous, s_defaultVersion))
            VersionChanged?.Invoke(previous, version);
    }

    public static Hashtable CreateHashtable(Type type)
    {
        if (!type.IsSubclassOf(typeof(DynamicConfiguration)))
            throw new ArgumentException($"{type} is not a subclass of {typeof(DynamicConfiguration)}.");
        return new Hashtable { [VersionKey] = "0" };
    }
}
