using System.Text;
using Corvel.Downloads.Manifest;

namespace Corvel.Downloads.FileIO;

/// <summary>Which relative paths may name a content file. They come from the host, so that each has to be looked at.</summary>
static class ContentPath
{
    const int LongestName = 200; // disks take 255 bytes, also with what is added to it on its way

    /// <summary>One name for one file, inside the content folder, and none of the folder's own files.</summary>
    public static bool IsContent(string? path) =>
        IsPlain(path)
        && !Is(path!, ServerManifest.Filename)
        && !Is(path!, LocalManifest.Filename)
        && !path!.StartsWith(AssetDownloadHandler.WorkingDirectory + "/", StringComparison.OrdinalIgnoreCase)
        && !Is(path, AssetDownloadHandler.WorkingDirectory);

    /// <summary>The host's manifest lies beside the content.</summary>
    public static bool IsAllowed(string? path) => path == ServerManifest.Filename || IsContent(path);

    static bool IsPlain(string? path)
    {
        if (string.IsNullOrEmpty(path) || path.AsSpan().ContainsAny('\\', ':', '\0'))
            return false;
        foreach (var range in path.AsSpan().Split('/'))
        {
            var part = path.AsSpan(range);
            if (part is "" or "." or ".." || part.Length != part.Trim().Length || Encoding.UTF8.GetByteCount(part) > LongestName)
                return false;
        }
        return true;
    }

    static bool Is(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}
