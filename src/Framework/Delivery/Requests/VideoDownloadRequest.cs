/*
 * Ties .mp4 files to the common download; its Clone turns the factory's prototype into a request
 * for the path asked for.
 */
namespace Corvel.Downloads.Requests;

[AssetRequest(".mp4")]
public sealed class VideoDownloadRequest(string relativePath) : AssetDownloadRequest<FilmClip>(relativePath)
{
    public override FilmClip GetRequestContents()
    {
        CheckIsThere("Moview Texture", "Movie Texture");
        throw new NotImplementedException("Loading an video from disk has not been implemented yet.");
    }

    public override AssetDownloadRequest Clone(string relativePath) => new VideoDownloadRequest(relativePath);
}
