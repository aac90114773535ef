/*
 * Turns a button's name into a bundle type and switches that type's object on or off. Loading goes
 * straight to AssetDeliveryService.Store, by bundle name alone, and the copy is remembered in
 * _loadedInstances; the next press finds it there and destroys it.
 */
using System.Collections;
using Corvel.AssetDelivery.Services;
using Corvel.Flow;

namespace Corvel.AssetDelivery.Views;

/// <summary>Tries bundles by hand: a button brings its object, and takes it away again.</summary>
public sealed class SampleView : View
{
    /// <summary>
    /// Indexed directly when loading, so a new SampleViewBundleType needs an entry here or its
    /// button throws.
    /// </summary>
    readonly Dictionary<SampleViewBundleType, PackInfo> _allPackInfo = new()
    {
        [SampleViewBundleType.Capsule] = new("AssetPacks/capsule/capsule_bundle", "Capsule"),
        [SampleViewBundleType.Cylinder] = new("AssetPacks/cylinder/cylinder_bundle", "Cylinder"),
        [SampleViewBundleType.Sphere] = new("AssetPacks/sphere/sphere_bundle", "Sphere"),
    };
    readonly Dictionary<string, SceneObject> _loadedInstances = [];
    IAssetDeliveryService? _assetDeliveryService;

    protected override void OnWake()
    {
        base.OnWake();
        // Read once, so the service has to be registered before this view wakes.
        _assetDeliveryService = CoreServices.Get<IAssetDeliveryService>();
    }

    [Callable]
    public void ButtonFire(string buttonName)
    {
        // Case is ignored: "sphere" and "Sphere" mean the same type.
        if (Enum.TryParse(buttonName, true, out SampleViewBundleType type))
            LoadBundle(type);
        else
            Log.Info("Can't parse button " + buttonName);
    }

    public void ButtonFired(SampleViewBundleType type) => LoadBundle(type);

    void LoadBundle(SampleViewBundleType type)
    {
        string bundleName = type.ToString().ToLowerInvariant() + "_bundle";
        // Remove both tests and takes out, so the press after this one loads again.
        if (_loadedInstances.Remove(bundleName, out var shown))
            DestroyNow(shown);
        else
            StartRoutine(LoadBundle(bundleName, _allPackInfo[type].PrefabName));
    }

    IEnumerator LoadBundle(string bundleName, string prefabName)
    {
        Log.Info($"Loading Bundle {bundleName} | {prefabName}");
        // The store is null until it is set or AssetDeliveryService creates its worker; the press
        // then has no effect.
        if (AssetDeliveryService.Store is not { } store)
            yield break;
        var loading = store.RetrieveAssetBundle(bundleName);
        yield return loading;
        Log.Info("Load Request Done");
        if (loading.Result is not { } bundle)
            yield break;
        if (bundle.Load<SceneObject>(prefabName) is { } template)
            _loadedInstances[bundleName] = Copy(template);
        // False, where CorvelAssetBundleResource passes true to take the objects along: the copy
        // just made still needs them.
        bundle.Unload(false);
        Log.Info("Load Bundle Complete");
    }

    public void OnButtonLoaded(AssetHandle handle)
    {
        // Any other result, null included, is ignored.
        if (handle.Result is SceneObject template)
            Copy(template);
    }

    [Callable]
    public void TestButtonFire() { }

    /// <summary>
    /// Asks the worker's addressable pack instead of the store. Each ?. ends the call quietly when
    /// the service, its worker or the bundle is not there.
    /// </summary>
    [Callable]
    public void TestButton2Fire() =>
        (_assetDeliveryService as AssetDeliveryService)
            ?.Worker?.GetAddressableBundle("cylinder_assets_all.bundle")
            ?.Load<SceneObject>(_allPackInfo[SampleViewBundleType.Cylinder].PrefabName);
}
