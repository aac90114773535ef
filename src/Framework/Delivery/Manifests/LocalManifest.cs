using System.Collections;
using Corvel.Downloads.FileIO;

namespace Corvel.Downloads.Manifest;

/// <summary>What the device holds or is fetching.</summary>
public sealed class LocalManifest : Manifest
{
    public const string Filename = "Local.json";
    const string Tag = "LocalManifest";
    const double SecondsBetweenSaves = 1;

    bool _cacheChanged;
    double nextSave;
    Task saving = Task.CompletedTask;

    public override string LocalFileName => Filename;
    public new LocalManifestData? this[string path] => (LocalManifestData?)base[path];
    public int ActiveDownloadCount => ManifestInternal.Values.Count(IsActive);

    protected override ManifestData CreateData() => new LocalManifestData();

    public void Add(string path, LocalManifestData data, bool saveImmediate)
    {
        Zizorada.Log(Tag, "Adding " + path);
        ManifestInternal.Add(path, data);
        OnChanged(saveImmediate);
    }

    public void Add(string path, ManifestData data, bool saveImmediate)
    {
        var own = new LocalManifestData();
        own.Update(data);
        Add(path, own, saveImmediate);
    }

    public void AddFromServerManifest(string path, bool saveImmediate)
    {
        if (ManifestManager.ServerManifest?[path] is { } data)
            Add(path, data, saveImmediate);
    }

    /// <summary>Stores the entry as one whose file exists.</summary>
    public void Update(string path, LocalManifestData? data, bool saveImmediate)
    {
        if (data is null)
            return;
        data.Exists = true;
        ManifestInternal[path] = data;
        OnChanged(saveImmediate);
    }

    /// <summary>The file goes with its entry.</summary>
    public void Remove(string path, bool saveImmediate)
    {
        Zizorada.Log(Tag, "Removing " + path);
        ManifestInternal.Remove(path);
        Files.PersistentAssets.Delete(path);
        OnChanged(saveImmediate);
    }

    void OnChanged(bool saveImmediate)
    {
        ForgetKeys();
        _cacheChanged = true;
        if (saveImmediate)
            Save();
    }

    /// <summary>An entry was changed in place.</summary>
    internal void MarkChanged() => _cacheChanged = true;

    public void Save()
    {
        saving.Wait();
        if (!_cacheChanged)
            return;
        Write(ToHashtable());
        OnSaved();
    }

    /// <summary>
    /// Beside the game, and now and then only: while thousands of files arrive, saving after each would take longer than all of them.
    /// </summary>
    internal void SaveSoon(bool isUrgent = false)
    {
        if (!_cacheChanged || !saving.IsCompleted || !isUrgent && Time.Exact < nextSave)
            return;
        var all = ToHashtable();
        saving = Task.Run(() => Write(all));
        OnSaved();
    }

    void Write(Hashtable all) => SafeFile.TryWrite(FilePath, ToJson(all));

    void OnSaved()
    {
        _cacheChanged = false;
        nextSave = Time.Exact + SecondsBetweenSaves;
        Zizorada.Log(Tag, "Saving");
    }

    public IEnumerable<LocalManifestData> GetActiveDownloads() =>
        ManifestInternal
            .Where(entry => IsActive(entry.Value))
            .OrderBy(entry => entry.Key, StringComparer.Ordinal)
            .Select(entry => (LocalManifestData)entry.Value!);

    static bool IsActive(ManifestData? data) => data is LocalManifestData { Downloading: true };

    /// <summary>After a start nothing is on its way, and what a kill interrupted has to be looked at again.</summary>
    internal void Settle()
    {
        foreach (var (path, data) in ManifestInternal)
        {
            if (data is not LocalManifestData own)
                continue;
            bool isThere = own.Exists && !own.Downloading && Files.PersistentAssets.Exists(path);
            if (own.Exists == isThere && !own.Downloading)
                continue;
            own.Exists = isThere;
            own.Downloading = false;
            _cacheChanged = true;
        }
    }
}
