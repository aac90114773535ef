/*
 * Builds a path from folder, pack and bundle name and opens the file there, at once or in a
 * routine. It retrieves no packs, so the inherited Progress stays at 1.
 */
using System.Collections;
using Corvel.AssetDelivery.Settings;
using Corvel.Downloads.FileIO;

namespace Corvel.AssetDelivery.Workers;

/// <summary>Reads bundles that lie beside the game as plain files.</summary>
public sealed class DefaultWorker : AssetDeliveryWorker
{
    /// <summary>
    /// The editor reads the library folder, a build its streaming assets.
    /// </summary>
    static string Folder => App.IsEditor ? AssetDeliverySettings.AssetDeliveryLibraryPlatformPath : Files.StreamingAssets.PathDirectory;

    static string PathOf(string packName, string bundleName) => Paths.Join(Folder, packName + "/" + bundleName);

    public override Bundle? GetAssetBundle(string packName, string bundleName) => Bundle.Open(PathOf(packName, bundleName));

    public override IEnumerator GetAssetBundleAsync(string packName, string relativePath, Action<Bundle?> callback)
    {
        yield return null;
        var loading = Bundle.OpenLater(PathOf(packName, relativePath));
        yield return loading;
        // Called only after the routine has waited for the loading operation.
        callback(loading.Result);
    }
}
