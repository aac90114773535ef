/*
 * Retrieves the required packs in turn and remembers each request by pack name. GetAssetBundle
 * depends on those remembered requests, so DownloadAssetPacks has to run first;
 * GetAssetBundleAsync asks the store itself and does not need it. Progress is worked out from the
 * counters that the download routine moves on.
 */
using System.Collections;
using Corvel.AssetDelivery.Configuration;

namespace Corvel.AssetDelivery.Workers;

/// <summary>Gets asset packs from their store, one after the other.</summary>
public sealed class GooglePlayWorker(IAssetPackStore store) : AssetDeliveryWorker
{
    /// <summary>Real seconds without progress until a pack is given up: the game can be played without it.</summary>
    const float LongestSilence = 15;

    /// <summary>
    /// Filled when a pack's wait is over, whether it succeeded or not.
    /// </summary>
    readonly Dictionary<string, AssetPackRequest> _assetLocations = [];
    int _retrieved;
    int _wanted = -1; // until the packs are counted
    AssetPackRequest? _current;

    /// <summary>
    /// With four packs wanted, one retrieved and the current one half here, this gives (1 + 0.5) /
    /// 4 = 0.375. Zero wanted packs count as complete, which also avoids a division by zero.
    /// </summary>
    public override float Progress =>
        _wanted switch
        {
            < 0 => 0,
            0 => 1,
            _ => (_retrieved + (_current?.Progress ?? 0)) / _wanted,
        };

    public override Bundle? GetAssetBundle(string packName, string bundleName)
    {
        // A pack that failed is found here as well, but GetAssetLocation gives no place for it, so
        // the result is null without the error below.
        if (_assetLocations.TryGetValue(packName, out var pack))
            return pack.GetAssetLocation(bundleName) is { } place ? Bundle.Open(place.Path, place.Offset) : null;
        Log.Error("Error Getting Asset Location for Pack: " + packName);
        return null;
    }

    public override IEnumerator GetAssetBundleAsync(string packName, string relativePath, Action<Bundle?> callback)
    {
        yield return null;
        var pack = store.RetrieveAssetPack(packName);
        yield return WaitFor(pack);
        if (pack.ErrorCode != AssetPackError.NoError)
            Log.Error($"Error Retrieving Pack \"{packName}\".\nError: {pack.ErrorCode}");
        // After a failed retrieval this returns an operation that has failed already, so both
        // outcomes take the same way to the callback.
        var loading = pack.LoadAssetBundle(relativePath);
        yield return loading;
        callback(loading.Result);
    }

    public override IEnumerator DownloadAssetPacks()
    {
        yield return null;
        // Install-time packs come first, then fast-follow ones, and last the on-demand packs that
        // the store does not have yet.
        yield return DownloadRequiredPacks([
            .. Config!.GetPacksOfDeliveryMode(BundleMode.InstallTime),
            .. Config.GetPacksOfDeliveryMode(BundleMode.FastFollow),
            .. Config.GetPacksOfDeliveryMode(BundleMode.OnDemand).Where(p => !store.IsDownloaded(p)),
        ]);
    }

    /// <summary>One that does not come is remembered too: its bundles then fail to load.</summary>
    IEnumerator DownloadRequiredPacks(List<string> names)
    {
        Log.Info("Checking and Downloading Required AssetPacks.");
        _retrieved = 0;
        _wanted = names.Count;
        foreach (string name in names)
        {
            Log.Info("Retrieving Pack - " + name);
            _current = store.RetrieveAssetPack(name);
            yield return WaitFor(_current);
            if (_current.ErrorCode != AssetPackError.NoError)
                Log.Error($"Error Downloading Pack \"{name}\".\nError: {_current.ErrorCode}");
            Log.Info("Caching AssetPack location for " + name);
            _assetLocations[name] = _current;
            // Cleared as the pack moves into the count. Otherwise, after the last of two packs,
            // Progress could reach (2 + 1) / 2 = 1.5.
            _current = null;
            _retrieved++;
        }
    }

    static IEnumerator WaitFor(AssetPackRequest pack)
    {
        float progress = pack.Progress;
        double since = Time.RealNow;
        while (!pack.IsDone)
        {
            yield return null;
            // Any change restarts the clock, so a slow pack that moves now and then is never given
            // up. Ending a silent one marks it as done, which also ends this loop.
            if (pack.Progress != progress)
            {
                progress = pack.Progress;
                since = Time.RealNow;
            }
            else if (Time.RealNow - since > LongestSilence)
                pack.End(AssetPackError.TimedOut);
        }
    }
}
