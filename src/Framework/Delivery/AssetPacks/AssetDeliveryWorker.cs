/*
 * Base of the workers that AssetDeliveryService passes its calls to. Its own methods find no
 * bundles and download nothing, so a subclass overrides what it supports.
 */
using System.Collections;
using Corvel.AssetDelivery.Configuration;
using Corvel.AssetDelivery.Settings;

namespace Corvel.AssetDelivery.Workers;

/// <summary>Gets bundles out of asset packs.</summary>
public abstract class AssetDeliveryWorker
{
    protected AssetDeliveryConfiguration? Config;

    /// <summary>Of the packs that are being retrieved, from 0 to 1.</summary>
    public virtual float Progress => 1;

    /// <summary>
    /// Has to come before DownloadAssetPacks, since GooglePlayWorker reads its packs from Config.
    /// </summary>
    public void Initialize(AssetDeliveryConfiguration configuration) => Config = configuration;

    public virtual Bundle? GetAssetBundle(string packName, string bundleName) => null;

    /// <summary>
    /// Goes through the virtual GetAssetBundle, so overriding that one serves addressable bundles
    /// as well.
    /// </summary>
    public virtual Bundle? GetAddressableBundle(string bundleName) => GetAssetBundle(AssetDeliverySettings.AddressablePackName, bundleName);

    public virtual IEnumerator GetAssetBundleAsync(string packName, string relativePath, Action<Bundle?> callback)
    {
        yield return null;
    }

    public virtual IEnumerator DownloadAssetPacks()
    {
        yield return null;
    }
}
