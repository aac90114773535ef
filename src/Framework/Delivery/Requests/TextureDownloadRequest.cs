/*
 * Fetches pictures and can stand in a fallback for a failed download. SetFallbackTexture fills
 * _loadedTexture, and OnFail then ends as a success if that field is set. GetRequestContents
 * replaces it with the picture from disk once the request is complete, and OnComplete lets it go.
 */
using Corvel.Downloads.FileIO;

namespace Corvel.Downloads.Requests;

/// <summary>With a fallback picture such a download never fails.</summary>
[AssetRequest(".png", ".tga", ".gif", ".jpeg", ".jpg")]
public sealed class TextureDownloadRequest(string relativePath) : AssetDownloadRequest<Texture?>(relativePath)
{
    static readonly byte[] s_jpgFileSignature = [0xFF, 0xD8, 0xFF, 0xE0];
    static readonly byte[] s_pngFileSignature = [0x89, 0x50, 0x4E, 0x47];

    /// <summary>
    /// Holds the fallback at first and the loaded picture later, so OnFail takes any value here as
    /// a fallback.
    /// </summary>
    Texture? _loadedTexture;

    public void SetFallbackTexture(Texture? texture) => _loadedTexture = texture;

    public override Texture? GetRequestContents()
    {
        // If nothing usable can be loaded, the earlier texture stays.
        if (IsComplete)
            _loadedTexture = LoadFromDisk() ?? _loadedTexture;
        return _loadedTexture;
    }

    Texture? LoadFromDisk()
    {
        if (Files.PersistentAssets.Exists(RelativePath))
        {
            var texture = CreateTexture(Files.PersistentAssets.ReadAllBytes(RelativePath));
            // Data that gives no texture is removed, so that it is not read again; the streaming
            // assets are not tried in this call.
            if (texture is null)
                Files.PersistentAssets.Delete(RelativePath);
            return texture;
        }
        return Files.StreamingAssets.Exists(RelativePath) ? CreateTexture(Files.StreamingAssets.ReadAllBytes(RelativePath)) : null;
    }

    static Texture? CreateTexture(byte[]? data)
    {
        // Null data fails both tests, so FromBytes below never gets null.
        if (!StartsWithSequence(data, s_jpgFileSignature) && !StartsWithSequence(data, s_pngFileSignature))
            return null;
        // Both sides must exceed 1 pixel: 1 x 64 is turned down, 2 x 2 is taken.
        return Texture.FromBytes(data!) is { Width: > 1, Height: > 1 } texture ? texture : null;
    }

    public static bool StartsWithSequence(byte[]? data, byte[]? sequence) =>
        data is not null && sequence is not null && data.AsSpan().StartsWith(sequence);

    protected override void OnFail(FailReason reason)
    {
        if (_loadedTexture is null)
        {
            base.OnFail(reason);
            return;
        }
        // The transfer may have stopped anywhere, so progress is set to its end before success is
        // told.
        Progress = DownloadProgress.Max;
        ForgetWithdrawnFile();
        OnSuccess();
    }

    protected override void OnSuccess()
    {
        _loadedTexture?.Wrap = WrapMode.Clamp;
        base.OnSuccess();
    }

    protected override void OnComplete()
    {
        // The texture is cleared only afterwards, so code called from the base can still get the
        // fallback.
        base.OnComplete();
        _loadedTexture = null;
    }

    public override AssetDownloadRequest Clone(string relativePath) => new TextureDownloadRequest(relativePath);
}
