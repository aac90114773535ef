/*
 * Takes a bundle out of an asset pack through AssetDeliveryService, directly or with a callback,
 * and reports it with OnLoaded. CorvelAssetBundleResource picks this provider only for a location
 * whose group the service knows as addressable; the bundle is then sought in the common
 * addressable pack.
 */
using Corvel.AssetDelivery.Services;
using Corvel.AssetDelivery.Settings;

namespace Corvel.AssetDelivery.Addressables;

/// <summary>Out of an asset pack.</summary>
public sealed class PlayAssetDeliveryProvider(bool isAsync) : BundleProvider
{
    readonly bool _isAsync = isAsync;
    AssetDeliveryService? _assetDeliveryService;

    /// <summary>
    /// Only a service that was found is kept; while there is none, the next read asks CoreServices
    /// again.
    /// </summary>
    public AssetDeliveryService? AssetDeliveryService =>
        _assetDeliveryService ??= CoreServices.Get<IAssetDeliveryService>() as AssetDeliveryService;

    protected override void Load(AssetDeliveryLocation location)
    {
        // Without the service the load still ends, with a null bundle, so the request is completed
        // as failed instead of waiting.
        if (AssetDeliveryService is not { } service)
            OnLoaded(null);
        else if (_isAsync)
            PadLoadAsync(service, location);
        else
            PadLoad(service, location);
    }

    void PadLoad(AssetDeliveryService service, AssetDeliveryLocation location)
    {
        string pack = location.BundleLocationInAssetPack;
        OnLoaded(
            service.IsAssetPack(location)
                ? service.GetAddressableBundle(pack)
                : service.GetAssetBundle(pack, Path.GetFileNameWithoutExtension(pack))
        );
    }

    void PadLoadAsync(AssetDeliveryService service, AssetDeliveryLocation location)
    {
        string path = location.BundleLocationInAssetPack;
        if (service.IsAssetPack(location))
            service.GetAddressableBundleAsync(path, OnLoaded);
        else
            service.GetAssetBundleAsync(path, path, OnLoaded);
    }
}
