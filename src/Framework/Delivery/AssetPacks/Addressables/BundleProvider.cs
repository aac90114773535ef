/*
 * Keeps the caller's callback and leaves the loading to the subclass, which reports through
 * OnLoaded, with null for no bundle. One callback is kept, so a second InitiateLoad replaces the
 * first.
 */
using Corvel.AssetDelivery.Settings;

namespace Corvel.AssetDelivery.Addressables;

/// <summary>Gets one bundle, or none, and hands it over.</summary>
public abstract class BundleProvider
{
    Action<Bundle?>? _loaded;

    public void InitiateLoad(AssetDeliveryLocation location, Action<Bundle?> loaded)
    {
        // Stored before Load, which may report at once.
        _loaded = loaded;
        Load(location);
    }

    protected abstract void Load(AssetDeliveryLocation location);

    protected void OnLoaded(Bundle? bundle) => _loaded?.Invoke(bundle);
}
