/*
 * Copies built content into a folder named by version and writes the manifest that describes it.
 * Write first offers the files that travel alone, then packs the others and offers each bundle
 * once for each platform. Offer and OfferBundle share the manifest and folder with it. The order
 * matters: files first, then the manifest that names them, and only then are unlisted files
 * deleted.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Updates;
using Corvel.Downloads.Utilities;
using Corvel.Platforms;

namespace Corvel.ContentTool.Publishing;

/// <summary>
/// Built content as the game asks for it: files by their names, those of other kinds in bundles for each platform, and a manifest
/// that lists them. A game that is fetching meanwhile finds the old files or the new ones.
/// </summary>
static class PublishedContent
{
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
        foreach (string path in ContentBundles.FilesIn(from).Where(path => ContentBundles.TravelsAlone(from, path)))
            Offer(Path.Combine(from, path), path);
        foreach (var files in ContentBundles.In(from))
            OfferBundle(files.Key, [.. files]);
        SafeFile.Write(Path.Combine(folder, ServerManifest.Filename), JsonSerializer.Serialize(manifest));
        // Separators are made the same as in the manifest's keys; with backslashes no file in a
        // subfolder would be found there and all of those would be deleted.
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
            // A file with the same bytes is left alone, though its date in the manifest still
            // follows the source.
            if (CryptographyHelper.Md5(place) != manifest[path]["hash"])
                SafeFile.Write(place, bytes);
        }

        void OfferBundle(string name, string[] paths)
        {
            string inside = ContentBundles.DigestOf(from, paths);
            string bundle = Pack(from, name, paths);
            foreach (var platform in platforms)
            {
                string path = $"Bundles/{PlatformDirectoryResolver.GetPlatformName(platform)}/{name}";
                // Offer starts a new entry, so inside must be added after it. The hash covers the
                // packed file, inside what was packed.
                Offer(bundle, path);
                manifest[path]["inside"] = inside;
            }
            // Pack leaves its temporary folder to this method; the bundle lies directly in it, so
            // name must hold no folder.
            Directory.Delete(Path.GetDirectoryName(bundle)!, true);
        }
    }

    static string Pack(string from, string name, string[] paths)
    {
        string place = Directory.CreateTempSubdirectory("publish").FullName;
        string files = Path.Combine(place, "files");
        foreach (string path in paths)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(files, path))!);
            File.Copy(Path.Combine(from, path), Path.Combine(files, path));
        }
        string bundle = Path.Combine(place, name);
        Engine.Bundle.Write(files, bundle);
        // The bundle takes the date of its newest file, so packing the same files again gives the
        // same date in the manifest.
        File.SetLastWriteTimeUtc(bundle, paths.Max(path => File.GetLastWriteTimeUtc(Path.Combine(from, path))));
        return bundle;
    }
}
