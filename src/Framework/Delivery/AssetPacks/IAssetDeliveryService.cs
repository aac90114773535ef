/*
 * Contract under which PreloadView registers the delivery service and the bundle loaders look it
 * up.
 */
using System.Collections;
using Corvel.AssetDelivery.Settings;

namespace Corvel.AssetDelivery.Services;

public interface IAssetDeliveryService
{
    IEnumerator DownloadAssetPacks();
    void GetAssetBundleAsync(string packName, string relativePath, Action<Bundle?> callback);
    bool IsAssetPack(AssetDeliveryLocation location);
}
