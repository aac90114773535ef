using Corvel.Downloads.FileIO;
using Corvel.Downloads.Requests;

namespace Corvel.Downloads.Manifest;

public static partial class ManifestManager
{
    const string BulkRequestTag = "ManifestManagerBulkRequest";

    public static List<string> OutdatedFiles => GetOutdatedFiles();

    /// <summary>Files of the local manifest that are missing here or differ from the host's.</summary>
    public static List<string> GetOutdatedFiles()
    {
        if (LocalManifest is not { } local || ServerManifest is not { } server)
            return [];
        return [.. local.Keys.Where(path => RequestFactory.IsSupported(path) && !IsCurrent(local[path], server[path]))];
    }

    /// <summary>What the host no longer offers stays as it is, once it is here.</summary>
    static bool IsCurrent(LocalManifestData? own, ManifestData? offered) =>
        own is { Exists: true } or { Downloading: true } && (offered is null || own.Hash == offered.Hash);

    /// <summary>The downloaded copy is known to be of another version than the host's.</summary>
    internal static bool IsSuperseded(string path) =>
        LocalManifest?[path] is { Exists: true, Hash.Length: > 0 } own
        && ServerManifest?[path] is { Hash.Length: > 0 } offered
        && own.Hash != offered.Hash;

    /// <summary>The local keys whose file is on its way and not there yet.</summary>
    public static List<string> GetActiveDownloads() =>
        LocalManifest is { } local ? [.. local.Keys.Where(path => local[path] is { Downloading: true, Exists: false })] : [];

    /// <summary>Everything that the host offers. Development builds only.</summary>
    public static void DownloadAll()
    {
        if (!App.IsDevelopmentBuild || ServerManifest is not { } server || LocalManifest is not { } local)
            return;
        foreach (string path in server.Keys)
            if (!local.Contains(path))
                local.AddFromServerManifest(path, false);
        DownloadFiles(OutdatedFiles, null);
    }

    public static void UpdateFiles(IReadOnlyList<string> filePaths, Action<AssetDownloadRequest?>? onFileStartDownload = null) =>
        DownloadFiles(filePaths, onFileStartDownload);

    public static void UpdateFile(string path, Action<AssetDownloadRequest?>? onFileStartDownload = null) =>
        DownloadFiles([path], onFileStartDownload);

    public static void UpdateAllOutdated()
    {
        DownloadFiles(OutdatedFiles, null);
        LocalManifest?.SaveSoon();
    }

    static void DownloadFiles(IReadOnlyList<string> paths, Action<AssetDownloadRequest?>? onFileStartDownload)
    {
        foreach (string path in paths)
            LocalManifest![path]!.Downloading = true;
        if (paths.Count == 0)
        {
            DownloadComplete.InvokeEach();
            return;
        }
        LocalManifest!.Announce();
        BulkRequest = BulkRequest.CreateOrGetRequest(BulkRequestTag, paths);
        BulkRequest.AbortOnChildRequestFailed = false;
        if (!BulkRequest.IsHeld)
        {
            BulkRequest.OnChildRequestSucceeded += OnFileFinished;
            BulkRequest.OnFailed += OnFirstFileFailed;
            BulkRequest.OnCompleted += OnAllFinished;
        }
        if (onFileStartDownload is not null)
            BulkRequest.OnFileStartDownload += onFileStartDownload;
        BulkRequest.StartDownload();
    }

    /// <summary>Failed ones come here too: a file exists when it is on the device, whatever was hoped for.</summary>
    static void OnFileFinished(AssetDownloadRequest request)
    {
        if (LocalManifest?[request.RelativePath] is not { } own)
            return;
        if (!request.Failed && ServerManifest?[request.RelativePath] is { } offered)
            own.Update(offered);
        own.Downloading = false;
        own.Exists = !request.Failed || Files.Exists(request.RelativePath);
        LocalManifest.MarkChanged();
        LocalManifest.SaveSoon();
    }

    static void OnFirstFileFailed(AssetDownloadRequest bulk)
    {
        if (bulk.GetFailingRequest() is { FailReason: not FailReason.Cancelled } file)
            Report(ManifestErrors.ServerMissingFile, new Dictionary<string, string> { ["RemoteUri"] = file.RemoteUri });
    }

    static void OnAllFinished(AssetDownloadRequest bulk)
    {
        foreach (string path in ((BulkRequest)bulk).RequestQueue)
            if (LocalManifest?[path] is { Downloading: true } abandoned)
                abandoned.Downloading = false;
        DownloadComplete.InvokeEach();
        LocalManifest?.SaveBeside();
    }

    /// <summary>A request has brought a file to its place.</summary>
    internal static void RecordArrival(string path)
    {
        if (!IsInitialized || LocalManifest is not { } local || ServerManifest?[path] is not { } offered)
            return;
        var own = local[path] ?? new LocalManifestData();
        own.Update(offered);
        local.Update(path, own, false);
        local.SaveSoon();
    }
}
