using System.Collections;
using Corvel.AssetDelivery.Configuration;
using Corvel.AssetDelivery.Settings;
using Corvel.AssetDelivery.Workers;

namespace Corvel.AssetDelivery.Services;

/// <summary>Brings the asset packs that the game needs, and content bundles out of them.</summary>
public sealed class AssetDeliveryService : Component, IAssetDeliveryService
{
    const string PacksFolder = "AssetPacks";

    AssetDeliveryConfiguration? _config;
    AssetDeliveryWorker? _worker;

    /// <summary>Where packs come from; a folder beside the game unless something else is set before the service wakes.</summary>
    public static IAssetPackStore? Store { get; set; }

    public AssetDeliveryWorker? Worker => _worker;

    /// <summary>Of the packs that are being retrieved, from 0 to 1.</summary>
    public float Progress => _worker?.Progress ?? 0;

    protected override void OnWake()
    {
        _config = new AssetDeliveryConfiguration();
        _worker = CreateWorker();
        _worker.Initialize(_config);
    }

    public static AssetDeliveryWorker CreateWorker() =>
        new GooglePlayWorker(Store ??= new AssetPackFolder(Path.Combine(Paths.Shipped, PacksFolder)));

    public IEnumerator DownloadAssetPacks() => _worker!.DownloadAssetPacks();

    public void GetAssetBundleAsync(string packName, string relativePath, Action<Bundle?> callback) =>
        StartRoutine(_worker!.GetAssetBundleAsync(packName, relativePath, callback));

    public void GetAddressableBundleAsync(string relativePath, Action<Bundle?> callback) =>
        GetAssetBundleAsync(AssetDeliverySettings.AddressablePackName, relativePath, callback);

    public Bundle? GetAssetBundle(string packName, string bundleName) => _worker!.GetAssetBundle(packName, bundleName);

    public Bundle? GetAddressableBundle(string bundleName) => _worker!.GetAddressableBundle(bundleName);

    public bool IsAssetPack(AssetDeliveryLocation location) => IsAddressableAssetPack(location.AddressableGroupName);

    public bool IsAddressableAssetPack(string packName) => _config?.IsAddressableGroup(packName) ?? false;

    public bool IsNamedAssetPack(string path) => _config?.AssetPacks.ContainsKey(Path.GetFileNameWithoutExtension(path)) ?? false;
}
