using Corvel.Downloads.Manifest;

namespace Corvel.Downloads.FileIO;

/// <summary>Which relative paths may name a content file. They come from the host, so that each has to be looked at.</summary>
static class ContentPath
{
    /// <summary>One name for one file, inside the content folder, and none of the folder's own files.</summary>
    public static bool IsContent(string? path) =>
        IsPlain(path)
        && !Is(path!, ServerManifest.Filename)
        && !Is(path!, LocalManifest.Filename)
        && !Is(path!.Split('/')[0], AssetDownloadHandler.WorkingDirectory);

    /// <summary>The host's manifest lies beside the content.</summary>
    public static bool IsAllowed(string? path) => path == ServerManifest.Filename || IsContent(path);

    static bool IsPlain(string? path) =>
        !string.IsNullOrEmpty(path)
        && path.IndexOfAny(['\\', ':', '\0']) < 0
        && !Array.Exists(path.Split('/'), part => part is "" or "." or ".." || part != part.Trim());

    static bool Is(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}
