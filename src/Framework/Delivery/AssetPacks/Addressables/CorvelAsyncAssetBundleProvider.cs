/*
 * Loads bundles asynchronously and keeps, by path, the unload that still runs, so that a new
 * Provide for that path starts loading only after it. Release records the operation, and its
 * completion takes it out again.
 */
namespace Corvel.AssetDelivery.Addressables;

/// <summary>Gives a bundle some frames later. One that is still being unloaded is waited for.</summary>
public sealed class CorvelAsyncAssetBundleProvider : AssetProvider
{
    static readonly Dictionary<string, Operation> m_UnloadingBundles = [];

    public override void Provide(AssetRequest request) =>
        new CorvelAssetBundleResource(true).Start(request, m_UnloadingBundles.GetValueOrDefault(request.Location.Path));

    public override void Release(AssetLocation location, object? asset)
    {
        if (CorvelSyncAssetBundleProvider.Unload(location, asset) is not { } unloading)
            return;
        m_UnloadingBundles[location.Path] = unloading;
        unloading.Completed += _ =>
        {
            // Compared first, since a later release of the same path may have put its own
            // operation here.
            if (m_UnloadingBundles.GetValueOrDefault(location.Path) == unloading)
                m_UnloadingBundles.Remove(location.Path);
        };
    }
}
