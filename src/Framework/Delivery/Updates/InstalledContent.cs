using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Utilities;

namespace Corvel.Downloads.Updates;

/// <summary>
/// Delivered content that the game loads in place of its own. Each version has a folder, and one small file says which counts, so
/// that neither a kill nor the next update ever mixes two of them.
/// </summary>
public static class InstalledContent
{
    static string shippedFolder = "";

    static InstalledContent() =>
        Statics.OnReset(() =>
        {
            shippedFolder = "";
            Version = "";
        });

    /// <summary>Digest of the manifest that it came with; empty while the game's own content counts.</summary>
    public static string Version { get; private set; } = "";

    static string Home => Path.Combine(Paths.Data, "Installed");
    static string Choice => Path.Combine(Home, "current.txt");

    /// <summary>Puts it in front of the content that came with the game. What an older game installed is of no use to this one.</summary>
    public static void Mount(string shipped)
    {
        shippedFolder = shipped;
        string[] words = File.Exists(Choice) ? File.ReadAllText(Choice).Split(' ') : [];
        if (words is [var game, var version] && game == App.Version && Directory.Exists(Path.Combine(Home, version)))
        {
            Version = version;
            Assets.AddRoot(new ResourceRoot(Path.Combine(Home, version)) { IsDelivered = true }, true);
        }
        string[] folders = Directory.Exists(Home) ? Directory.GetDirectories(Home) : [];
        string[] former = [.. folders.Where(folder => Path.GetFileName(folder) != Version)];
        Task.Run(() => Delete(former));
    }

    static void Delete(string[] folders)
    {
        foreach (string folder in folders)
            try
            {
                Directory.Delete(folder, true);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // next time
    }

    /// <summary>The files that differ from those that came with the game.</summary>
    internal static List<string> FindChanges(ServerManifest offered) =>
        [
            .. offered
                .Keys.AsParallel()
                .AsOrdered()
                .Where(path => CryptographyHelper.Md5(Path.Combine(shippedFolder, path)) != offered.GetHash(path)),
        ];

    /// <summary>Counts from the next start on.</summary>
    internal static void Install(string version, IEnumerable<string> paths)
    {
        string folder = Path.Combine(Home, version);
        string unfinished = folder + ".part";
        if (Directory.Exists(unfinished))
            Directory.Delete(unfinished, true);
        Directory.CreateDirectory(unfinished);
        foreach (string path in paths)
        {
            string file = Files.PersistentAssets.RelativeToAbsolutePath(path);
            if (path.EndsWith(BundleDownloadRequest.Extension, StringComparison.Ordinal))
            {
                if (!new AssetBundleInfo(file).IsValid)
                {
                    Files.PersistentAssets.Delete(path); // the next update fetches it again
                    throw new InvalidDataException($"The bundle '{path}' is cut short.");
                }
                Bundle.Unpack(file, unfinished);
                continue;
            }
            string place = Path.Combine(unfinished, path);
            Directory.CreateDirectory(Path.GetDirectoryName(place)!);
            File.Copy(file, place, true);
        }
        ResourceRoot.TrimCatalogue(unfinished);
        if (Directory.Exists(folder))
            Directory.Delete(folder, true);
        Directory.Move(unfinished, folder);
        SafeFile.Write(Choice, $"{App.Version} {version}");
        Version = version;
    }
}
