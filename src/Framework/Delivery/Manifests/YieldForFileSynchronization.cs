namespace Corvel.Downloads.Manifest;

/// <summary>Holds a routine until the manifests are there and no download of theirs runs.</summary>
public sealed class YieldForFileSynchronization : IWaiting
{
    public bool KeepWaiting => !ManifestManager.IsInitialized || ManifestManager.BulkRequest is { IsComplete: false, IsCancelled: false };
}
