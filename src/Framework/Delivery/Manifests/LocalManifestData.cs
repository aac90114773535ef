using System.Collections;

namespace Corvel.Downloads.Manifest;

/// <summary>What the device knows of one content file.</summary>
public sealed class LocalManifestData : ManifestData
{
    bool _downloading;
    bool _exists;

    public LocalManifestData() { }

    public LocalManifestData(ManifestData data) => Update(data);

    /// <summary>On its way, and not yet known to be there.</summary>
    public bool Downloading
    {
        get => _downloading;
        set => _downloading = value;
    }

    /// <summary>On the device, with the recorded hash.</summary>
    public bool Exists
    {
        get => _exists;
        set => _exists = value;
    }

    /// <summary>Takes over every member that says something. A host's entry leaves the flags as they are.</summary>
    public void Update(ManifestData data)
    {
        if (!string.IsNullOrEmpty(data.Hash))
            Hash = data.Hash;
        if (!string.IsNullOrEmpty(data.Date))
            Date = data.Date;
        if (data is LocalManifestData own)
        {
            _downloading = own._downloading;
            _exists = own._exists;
        }
    }

    public override Hashtable ToHashtable()
    {
        var table = base.ToHashtable();
        table["downloading"] = _downloading.ToString();
        table["exists"] = _exists.ToString();
        return table;
    }

    public override void ParseHashtable(Hashtable ht)
    {
        base.ParseHashtable(ht);
        Downloading = FlagOf(ht, "downloading") ?? Downloading;
        Exists = FlagOf(ht, "exists") ?? Exists;
    }

    static bool? FlagOf(Hashtable table, string name) => bool.TryParse(TextOf(table, name), out bool flag) ? flag : null;
}
