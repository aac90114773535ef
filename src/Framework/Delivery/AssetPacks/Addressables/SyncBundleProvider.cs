/*
 * Opens the bundle's file inside Provide and wraps it in a resource of its own, which Release
 * unloads again. Asset packs and running unloads play no part here.
 */
namespace Corvel.Addressables;

/// <summary>Always reads the bundle's file at once.</summary>
public sealed class SyncBundleProvider : AssetProvider
{
    sealed class SyncAssetBundleResource(Bundle? bundle) : IBundleResource
    {
        Bundle? _assetBundle = bundle;

        public Bundle? GetAssetBundle() => _assetBundle;

        public void Unload()
        {
            _assetBundle?.Unload(true);
            // Cleared so that a second Unload does nothing and GetAssetBundle no longer gives out
            // an unloaded bundle.
            _assetBundle = null;
        }
    }

    public override void Provide(AssetRequest request)
    {
        var bundle = Bundle.Open(request.Location.Path);
        if (bundle is null)
            Log.Error("the bundle failed " + request.Location.Path);
        // A failed load is completed too, with a resource around null and the success flag false.
        request.Complete(new SyncAssetBundleResource(bundle), bundle is not null);
    }

    public override void Release(AssetLocation location, object? asset)
    {
        ArgumentNullException.ThrowIfNull(location);
        if (asset is null)
            Log.Warning($"Releasing null asset bundle from location {location}.  This is an indication that the bundle failed to load.");
        (asset as SyncAssetBundleResource)?.Unload();
    }
}
