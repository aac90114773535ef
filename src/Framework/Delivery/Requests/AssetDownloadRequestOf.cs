/*
 * Gives a finished download a typed result: a subclass turns its file into a T. CheckIsThere
 * serves subclasses as a guard.
 */
namespace Corvel.Downloads.Requests;

/// <summary>A download that hands out the file as what it is.</summary>
public abstract class AssetDownloadRequest<T> : AssetDownloadRequest
{
    protected AssetDownloadRequest(string relativeBundlePath, int hashcode)
        : base(relativeBundlePath, hashcode) { }

    protected AssetDownloadRequest(string relativeBundlePath)
        : base(relativeBundlePath) { }

    public abstract T GetRequestContents();

    /// <summary>
    /// Completion is tested before the disk, so an unfinished request is reported as unfinished
    /// even when a file is already there.
    /// </summary>
    private protected void CheckIsThere(string what, string missingWhat)
    {
        if (!IsComplete)
            throw new InvalidOperationException($"The request has not finished downloading; cannot get {what} from {RelativePath}");
        if (!File.Exists(PersistentUri))
            throw new InvalidOperationException($"The file does not exist on disk; cannot get {missingWhat} from {RelativePath}");
    }
}
