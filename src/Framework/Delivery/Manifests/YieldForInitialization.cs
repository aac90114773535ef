namespace Corvel.Downloads.Manifest;

/// <summary>Holds a routine while the manifests are being fetched for the first time.</summary>
public sealed class YieldForInitialization : IWaiting
{
    public bool KeepWaiting => ManifestManager.IsInitializing && !ManifestManager.IsInitialized;
}
