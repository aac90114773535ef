using Corvel.AssetDelivery.Services;
using Corvel.AssetDelivery.Settings;

namespace Corvel.AssetDelivery.Addressables;

/// <summary>A bundle of addressable content, from an asset pack or a file.</summary>
public sealed class CorvelAssetBundleResource(bool isAsync) : IBundleResource
{
    public const bool SupportAsyncUnloading = true;
    public const bool IsGooglePlay = true;

    readonly bool _isAsync = isAsync;
    Bundle? _assetBundle;
    AssetRequest? _handle;

    public Bundle? GetAssetBundle() => _assetBundle;

    /// <summary>After the operation, when there is one that still runs.</summary>
    public void Start(AssetRequest provideHandle, Operation? first)
    {
        _handle = provideHandle;
        if (first is null or { IsDone: true })
            Load();
        else
            first.Completed += _ => Load();
    }

    void Load()
    {
        var location = new AssetDeliveryLocation(_handle!.Location.Path, _handle.Location.Key);
        BundleProvider provider =
            CoreServices.Get<IAssetDeliveryService>() is { } service && service.IsAssetPack(location)
                ? new PlayAssetDeliveryProvider(_isAsync)
                : new FileProvider(_isAsync);
        provider.InitiateLoad(location, OnLoaded);
    }

    void OnLoaded(Bundle? bundle)
    {
        _assetBundle = bundle;
        _handle!.Complete(this, bundle is not null);
    }

    /// <summary>Its objects go with it. None when that is done at once.</summary>
    public Operation? Unload()
    {
        var bundle = _assetBundle;
        _assetBundle = null;
        if (_isAsync && SupportAsyncUnloading)
            return bundle?.UnloadLater(true);
        bundle?.Unload(true);
        return null;
    }
}
