/*
 * Fetches text files and reads them back as a string. Once complete, GetRequestContents prefers
 * the downloaded copy, then tries the one in the streaming assets, and otherwise gives an empty
 * string.
 */
using Corvel.Downloads.FileIO;

namespace Corvel.Downloads.Requests;

[AssetRequest(".txt", ".xml", ".yaml", ".json")]
public sealed class TextDownloadRequest(string relativePath) : AssetDownloadRequest<string>(relativePath)
{
    /// <summary>Empty when there is no copy on the device.</summary>
    public override string GetRequestContents()
    {
        if (!IsComplete)
            throw new InvalidOperationException("The request has not finished downloading; cannot get text from " + RelativePath);
        // The downloaded file goes first, so it takes precedence over the copy in the streaming
        // assets.
        if (File.Exists(PersistentUri))
            return File.ReadAllText(PersistentUri);
        return Files.StreamingAssets.Exists(RelativePath) ? Files.StreamingAssets.ReadAllText(RelativePath) ?? "" : "";
    }

    public override AssetDownloadRequest Clone(string relativePath) => new TextDownloadRequest(relativePath);
}
