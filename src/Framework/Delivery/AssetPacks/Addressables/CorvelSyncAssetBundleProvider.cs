/*
 * Loads a bundle without waiting for an earlier unload, and holds the release step that the
 * asynchronous provider shares with it.
 */
namespace Corvel.AssetDelivery.Addressables;

/// <summary>Gives a bundle within the frame.</summary>
public sealed class CorvelSyncAssetBundleProvider : AssetProvider
{
    public override void Provide(AssetRequest request) => new CorvelAssetBundleResource(false).Start(request, null);

    public override void Release(AssetLocation location, object? asset) => Unload(location, asset);

    /// <summary>
    /// Null means there is nothing to wait for: the unload was done at once, or the asset is null
    /// or of another type.
    /// </summary>
    internal static Operation? Unload(AssetLocation location, object? asset)
    {
        ArgumentNullException.ThrowIfNull(location);
        if (asset is null)
            Log.Warning($"Releasing null asset bundle from location {location}.  This is an indication that the bundle failed to load.");
        return (asset as CorvelAssetBundleResource)?.Unload();
    }
}
