/*
 * Carries one picture with its source and download state; its setters check nothing, so callers
 * keep the flags consistent.
 */
namespace Corvel.CorvelNetwork;

/// <summary>A picture on its way.</summary>
public sealed class CrossPromoImageData
{
    public enum eDownloadResult
    {
        NONE,
        SUCCESS,
        ERROR,
    }

    /// <summary>
    /// Never null at the start, even before a download.
    /// </summary>
    public Texture Image { get; set; } = new(1, 1);
    public eDownloadResult Result { get; set; }
    public string Url { get; set; } = "";
    public string Filename { get; set; } = "";
    public bool IsDownloading { get; set; }
    public bool IsQueued { get; set; }
}
