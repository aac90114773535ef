/*
 * Fetches a .bundle file under the path that AssetLocator.GetBundlePath gives for the one asked
 * for. RelativePath can therefore differ from the constructor's argument, so look requests up by
 * the property.
 */
namespace Corvel.Downloads.Requests;

/// <summary>A content bundle of the platform that the game runs on.</summary>
[AssetRequest(Extension)]
public sealed class BundleDownloadRequest : AssetDownloadRequest<Bundle?>
{
    public const string Extension = ".bundle";

    public BundleDownloadRequest(string relativePath)
        : base(relativePath)
    {
        RelativePath = AssetLocator.GetBundlePath(relativePath);
    }

    public override Bundle? GetRequestContents() => Bundle.Open(PersistentUri);

    public override AssetDownloadRequest Clone(string relativePath) => new BundleDownloadRequest(relativePath);
}
