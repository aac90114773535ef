using Corvel.Downloads.FileIO;
using Corvel.Downloads.Utilities;

namespace Corvel.Downloads.Manifest;

/// <summary>What the device holds or is fetching.</summary>
public sealed class LocalManifest : Manifest
{
    public const string Filename = "Local.json";
    const string Tag = "LocalManifest";
    const double SecondsBetweenSaves = 5;
    const long LargestQuickLook = 10 << 20;

    bool _cacheChanged;
    double _nextSave;
    Task _saving = Task.CompletedTask;
    Task _announced = Task.CompletedTask;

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

    /// <summary>An entry was changed in its place.</summary>
    internal void MarkChanged() => _cacheChanged = true;

    public void Save()
    {
        _saving.Wait();
        if (!_cacheChanged)
            return;
        Write(Copy());
        OnSaved();
    }

    /// <summary>
    /// Beside the game, and now and then only: while thousands of files arrive, saving after each would take longer than all of them.
    /// </summary>
    internal void SaveSoon()
    {
        if (_cacheChanged && _saving.IsCompleted && Time.Exact >= _nextSave)
            SaveBeside();
    }

    /// <summary>Writes down which files are about to be replaced. None is, before that stands on the disk.</summary>
    internal void Announce()
    {
        SaveBeside();
        _announced = _saving;
    }

    /// <summary>For the threads that receive files.</summary>
    internal void WaitForAnnouncement() => _announced.Wait();

    internal bool IsAnnounced => _announced.IsCompleted;

    /// <summary>At once, but on another thread.</summary>
    internal void SaveBeside()
    {
        var all = Copy();
        _saving = _saving.ContinueWith(_ => Write(all), TaskScheduler.Default);
        OnSaved();
    }

    void Write(List<KeyValuePair<string, object?>> all) => SafeFile.TryWrite(FilePath, ToJson(all));

    void OnSaved()
    {
        _cacheChanged = false;
        _nextSave = Time.Exact + SecondsBetweenSaves;
        Zizorada.Log(Tag, "Saving");
    }

    public IEnumerable<LocalManifestData> GetActiveDownloads() =>
        ManifestInternal
            .Where(entry => IsActive(entry.Value))
            .OrderBy(entry => entry.Key, StringComparer.Ordinal)
            .Select(entry => (LocalManifestData)entry.Value!);

    static bool IsActive(ManifestData? data) => data is LocalManifestData { Downloading: true };

    /// <summary>
    /// After a start nothing is on its way. Of the files that a kill interrupted, nobody knows which version is there: the files
    /// themselves tell. An empty file is what a power failure leaves: no host's file ever arrives as one.
    /// </summary>
    internal void Settle()
    {
        var interrupted = ManifestInternal.Where(entry => IsActive(entry.Value)).ToArray();
        Parallel.ForEach(interrupted, entry => Settle(entry.Key, (LocalManifestData)entry.Value!));
        _cacheChanged |= interrupted.Length > 0;
        foreach (var (path, data) in ManifestInternal)
            if (data is LocalManifestData { Exists: true } own && FileOf(path) is not { Exists: true, Length: > 0 })
            {
                own.Exists = false;
                _cacheChanged = true;
            }
    }

    static void Settle(string path, LocalManifestData data)
    {
        var file = FileOf(path);
        bool isQuick = file.Exists && file.Length < LargestQuickLook; // a large one is looked at when its turn comes
        data.Downloading = false;
        data.Exists = isQuick;
        if (isQuick)
            data.Hash = CryptographyHelper.Md5(file.FullName);
    }

    static FileInfo FileOf(string path) => new(Files.PersistentAssets.RelativeToAbsolutePath(path));
}
