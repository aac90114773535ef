using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Utilities;
using Corvel.Platforms;

namespace Corvel.ContentTool.Publishing;

/// <summary>
/// Built content as the game asks for it: files by their names, those of other kinds in one bundle for each platform, and a manifest
/// that lists them. A game that is fetching meanwhile finds the old files or the new ones.
/// </summary>
static class PublishedContent
{
    const string Bundle = "Content" + BundleDownloadRequest.Extension;

    static readonly Platform[] platforms = [Platform.Linux, Platform.Windows, Platform.MacOS];

    public static int Write(string from, string to)
    {
        if (!File.Exists(Path.Combine(from, ResourceRoot.CatalogueName)))
        {
            Console.Error.WriteLine($"There is no built content in '{from}'.");
            return 1;
        }
        string folder = Path.Combine(to, App.Version, "dev");
        SortedDictionary<string, Dictionary<string, string>> manifest = new(StringComparer.Ordinal);
        string others = Directory.CreateTempSubdirectory("publish").FullName;
        try
        {
            foreach (string file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
            {
                string path = Path.GetRelativePath(from, file).Replace('\\', '/');
                if (path.StartsWith('.'))
                    continue; // what the build remembers
                if (RequestFactory.IsSupported(path) && new FileInfo(file).Length > 0)
                    Offer(file, path);
                else
                    Copy(file, Path.Combine(others, path));
            }
            string bundle = Path.Combine(others, Bundle);
            var newest = Directory.EnumerateFiles(others, "*", SearchOption.AllDirectories).Max(File.GetLastWriteTimeUtc);
            Engine.Bundle.Write(others, bundle);
            File.SetLastWriteTimeUtc(bundle, newest);
            foreach (var platform in platforms)
                Offer(bundle, $"Bundles/{PlatformDirectoryResolver.GetPlatformName(platform)}/{Bundle}");
        }
        finally
        {
            Directory.Delete(others, true);
        }
        SafeFile.Write(Path.Combine(folder, ServerManifest.Filename), JsonSerializer.Serialize(manifest));
        foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            if (
                Path.GetRelativePath(folder, file).Replace('\\', '/') is var path
                && path != ServerManifest.Filename
                && !manifest.ContainsKey(path)
            )
                File.Delete(file);
        Console.WriteLine($"{manifest.Count} files are in '{folder}'. Let a web server offer '{to}'.");
        return 0;

        void Offer(string file, string path)
        {
            byte[] bytes = File.ReadAllBytes(file);
            manifest[path] = new Dictionary<string, string>
            {
                ["hash"] = Convert.ToHexStringLower(MD5.HashData(bytes)),
                ["date"] = File.GetLastWriteTimeUtc(file).ToString("s", CultureInfo.InvariantCulture),
            };
            string place = Path.Combine(folder, path);
            if (CryptographyHelper.Md5(place) != manifest[path]["hash"])
                SafeFile.Write(place, bytes);
        }
    }

    static void Copy(string file, string place)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        File.Copy(file, place);
    }
}
