using Corvel.Downloads.FileIO;
using Corvel.Downloads.Requests;

namespace Corvel.Downloads.Manifest;

/// <summary>Keeps the device's content in step with what the host offers.</summary>
public static partial class ManifestManager
{
    public static readonly YieldForInitialization WaitForInitialization = new();
    public static readonly YieldForFileSynchronization WaitForFileSynchronization = new();

    static bool s_isInitialized;
    static TextDownloadRequest? s_manifestRequest;
    static Action? s_onInitialized;

    /// <summary>Raised each time the host's manifest has been loaded. A handler is held at most once.</summary>
    public static event Action OnInitialized
    {
        add => Once.Add(ref s_onInitialized, value);
        remove => s_onInitialized -= value;
    }

    /// <summary>Raised when a download has ended, and when there was nothing to download.</summary>
    public static event Action? DownloadComplete;

    public static bool IsInitializing { get; set; }

    /// <summary>Stays true from the first time on.</summary>
    public static bool IsInitialized
    {
        get => s_isInitialized;
        set
        {
            if (value)
                s_onInitialized.InvokeEach();
            s_isInitialized = value;
        }
    }

    /// <summary>The host answered the last time that it was asked.</summary>
    internal static bool IsServerAvailable { get; private set; }
    public static ServerManifest? ServerManifest { get; set; }
    public static LocalManifest? LocalManifest { get; set; }

    /// <summary>The latest download, also after its end.</summary>
    public static BulkRequest? BulkRequest { get; set; }
    public static string PersistentDataPath => Files.PersistentAssets.Path;

    /// <summary>True while the manifests of the first time are being fetched and files come already.</summary>
    public static bool IsUpdating => IsInitializing && !IsInitialized && BulkRequest is { Progress: > 0 };

    public static float UpdateProgress =>
        BulkRequest switch
        {
            { IsDownloading: true } bulk => bulk.Progress,
            { IsComplete: true } => 1,
            _ => 0,
        };

    /// <summary>Bundles are built for one platform each; everything else is for all.</summary>
    public static bool IsFileForCurrentPlatform(string file) =>
        !AssetLocator.IsBundle(file) || AssetLocator.BundleIsForCurrentPlatform(file);

    /// <summary>Fetches the host's manifest when it differs from the one on the device, and loads both manifests.</summary>
    public static void InitializeManifest()
    {
        if (IsInitializing)
            return;
        LoadLocalManifest();
        IsInitializing = true;
        IsServerAvailable = false;
        if (App.IsDevelopmentBuild)
            Debug.DebugWindow.PrewarmInstance();
        FetchServerManifest();
    }

    static void FetchServerManifest()
    {
        if (!Reachability.IsInternetReachable)
        {
            Report(ManifestErrors.InternetNotAvailable);
            LoadManifest();
            return;
        }
        s_manifestRequest = RequestFactory.CreateRequest<TextDownloadRequest>(ServerManifest.Filename);
        AssetDownloader.Instance.ValidateServer(s_manifestRequest, OnServerValidated);
    }

    static void LoadLocalManifest()
    {
        LocalManifest?.Save();
        LocalManifest = Manifest.CreateOrLoad<LocalManifest>();
        if (BulkRequest is not { IsDownloading: true })
            LocalManifest.Settle();
        LocalManifest.Save();
    }

    static void OnServerValidated(bool isAvailable)
    {
        IsServerAvailable = isAvailable;
        if (isAvailable)
        {
            AssetDownloader.Instance.ValidateUpToDate(s_manifestRequest!, OnManifestValidated);
            return;
        }
        Report(
            ManifestErrors.ServerNotAvailable,
            new Dictionary<string, string> { ["RemoteHost"] = AssetLocator.RemoteHost, ["RemoteUri"] = s_manifestRequest!.RemoteUri }
        );
        LoadManifest();
    }

    static void OnManifestValidated(bool differs)
    {
        if (!differs)
        {
            LoadManifest();
            return;
        }
        s_manifestRequest!.IsKnownToDiffer = true;
        s_manifestRequest.OnCompleted += _ => LoadManifest();
        s_manifestRequest.StartDownload();
    }

    static void LoadManifest()
    {
        ServerManifest = Manifest.CreateOrLoad<ServerManifest>();
        IsInitialized = true;
        IsInitializing = false;
        if (!File.Exists(ServerManifest.FilePath))
            Report(ManifestErrors.ServerManifestMissing);
    }

    static void Report(ManifestErrors error, Dictionary<string, string>? parameters = null) =>
        AssetDownloaderTelemetry.LogEvent(error.ToString(), parameters);
}
