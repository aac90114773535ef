using System.Security.Cryptography;
using System.Text;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Utilities;

namespace Corvel.Downloads.Updates;

/// <summary>
/// Built content whose endings no request knows travels in bundles, one for each folder such as "Sprites/Cake". A digest of what a
/// bundle holds tells a game that it has all of that already.
/// </summary>
public static class ContentBundles
{
    /// <summary>Relative, without what the build remembers.</summary>
    public static IEnumerable<string> FilesIn(string folder) =>
        Directory
            .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'))
            .Where(path => !path.StartsWith('.'));

    /// <summary>By the bundle that brings them.</summary>
    public static ILookup<string, string> In(string folder) =>
        FilesIn(folder).Where(path => !TravelsAlone(folder, path)).Order(StringComparer.Ordinal).ToLookup(NameFor);

    public static bool TravelsAlone(string folder, string path) =>
        RequestFactory.IsSupported(path) && new FileInfo(Path.Combine(folder, path)).Length > 0;

    static string NameFor(string path)
    {
        string[] folders = path.Split('/')[..^1];
        return (folders.Length == 0 ? "Content" : string.Join('-', folders.Take(2))) + BundleDownloadRequest.Extension;
    }

    public static string DigestOf(string folder, IEnumerable<string> paths)
    {
        string all = string.Concat(paths.Select(path => $"{path}\t{CryptographyHelper.Md5(Path.Combine(folder, path))}\n"));
        return Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(all)));
    }
}
