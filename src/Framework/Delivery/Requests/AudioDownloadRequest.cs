/*
 * Ties .mp3 files to the common download; the factory keeps one instance and calls its Clone to
 * get a request for a real path.
 */
namespace Corvel.Downloads.Requests;

[AssetRequest(".mp3")]
public sealed class AudioDownloadRequest(string relativePath) : AssetDownloadRequest<SoundClip>(relativePath)
{
    public override SoundClip GetRequestContents()
    {
        CheckIsThere("Audio Clip", "Audio Clip");
        throw new NotImplementedException("Loading an audio clip from disk has not been implemented yet.");
    }

    public override AssetDownloadRequest Clone(string relativePath) => new AudioDownloadRequest(relativePath);
}
