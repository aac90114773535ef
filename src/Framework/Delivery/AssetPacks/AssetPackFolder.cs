namespace Corvel.AssetDelivery.Workers;

/// <summary>Asset packs as folders beside the game: one for each pack, with its bundles.</summary>
public sealed class AssetPackFolder(string folder) : IAssetPackStore
{
    readonly HashSet<string> _retrieved = [];

    /// <summary>Stands in for a slow network: seconds of game time for each pack.</summary>
    public float Delay { get; set; }

    /// <summary>Stands in for a bad one, by the name of the pack.</summary>
    public Dictionary<string, AssetPackError> Errors { get; } = [];

    public bool IsDownloaded(string packName) => _retrieved.Contains(packName);

    public AssetPackRequest RetrieveAssetPack(string packName)
    {
        bool isKnown = Paths.TryJoin(folder, packName, out string path) && Directory.Exists(path);
        var request = new AssetPackRequest(packName, path);
        var error = Errors.GetValueOrDefault(packName, isKnown ? AssetPackError.NoError : AssetPackError.PackUnavailable);
        var timer = new AutoTimer(IsDownloaded(packName) ? 0 : Delay);
        timer.Updated += _ => request.Progress = timer.CompletionRatio;
        timer.Completed += _ =>
        {
            timer.Dispose();
            if (error == AssetPackError.NoError)
                _retrieved.Add(packName);
            request.End(error);
        };
        timer.Start();
        return request;
    }

    public Operation<Bundle> RetrieveAssetBundle(string bundleName)
    {
        string name = Path.GetFileName(bundleName);
        if (Directory.Exists(folder) && Directory.EnumerateFiles(folder, name, SearchOption.AllDirectories).FirstOrDefault() is { } file)
            return Bundle.OpenLater(file);
        var failed = new Operation<Bundle>();
        failed.Fail($"No asset pack has a bundle '{name}'.");
        return failed;
    }
}
