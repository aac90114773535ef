using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Utilities;

namespace Corvel.Downloads.Updates;

/// <summary>
/// Delivered content that the game loads in place of its own. Each version has a folder, and one small file says which counts, so
/// that neither a kill nor the next update ever mixes two of them. A version is on trial until a child has cooked with it.
/// </summary>
public static class InstalledContent
{
    const string Good = "good";
    const string Bad = "bad";

    /// <summary>The first may only have been closed too soon.</summary>
    const int MostBrokenTrials = 2;

    static string s_shippedFolder = "";
    static bool s_isOnTrial;
    static int s_brokenTrials;

    /// <summary>Digest of the manifest that it came with; empty while the game's own content counts.</summary>
    public static string Version { get; private set; } = "";

    /// <summary>The version that could not be played. It is not installed again.</summary>
    public static string Refused { get; private set; } = "";

    static string Home => Path.Combine(Paths.Data, "Installed");
    static string Choice => Path.Combine(Home, "current.txt");

    /// <summary>Puts it in front of the content that came with the game. What an older game installed is of no use to this one.</summary>
    public static void Mount(string shipped)
    {
        s_shippedFolder = shipped;
        string[] words = File.Exists(Choice) ? File.ReadAllText(Choice).Split(' ') : [];
        if (words is [var game, var version, .. var state] && game == App.Version)
            Mount(version, state is [var word] ? word : "");
        string[] folders = Directory.Exists(Home) ? Directory.GetDirectories(Home) : [];
        string[] former = [.. folders.Where(folder => Path.GetFileName(folder) != Version)];
        Task.Run(() => Delete(former));
    }

    static void Mount(string version, string state)
    {
        int broken = int.TryParse(state, out int count) ? count : 0;
        if (state == Bad || broken >= MostBrokenTrials)
        {
            Refused = version;
            Log.Warning("The new content could not be played. The game's own takes its place.");
            return;
        }
        string folder = Path.Combine(Home, version);
        if (!Directory.Exists(folder))
            return;
        Version = version;
        s_isOnTrial = state != Good;
        s_brokenTrials = broken;
        Assets.AddRoot(new ResourceRoot(folder) { IsDelivered = true }, true);
    }

    /// <summary>From here on only the content can keep the next screen away. What ends meanwhile counts as broken.</summary>
    public static void BeginTrial()
    {
        if (s_isOnTrial)
            Choose(Version, $"{++s_brokenTrials}");
    }

    /// <summary>The screen has come. Whoever closes the game now says nothing about the content.</summary>
    public static void EndTrial()
    {
        if (s_isOnTrial)
            Choose(Version, $"{--s_brokenTrials}");
    }

    /// <summary>A child cooks with it: it stays.</summary>
    public static void Approve() => Judge(Good);

    /// <summary>A screen did not come, or could not be played: the next start does without it.</summary>
    public static void Refuse() => Judge(Bad);

    static void Judge(string verdict)
    {
        if (s_isOnTrial)
            Choose(Version, verdict);
        s_isOnTrial = false;
    }

    static void Choose(string version, string state) => SafeFile.TryWrite(Choice, $"{App.Version} {version} {state}");

    static void Delete(string[] folders)
    {
        foreach (string folder in folders.Where(Directory.Exists))
            try
            {
                Directory.Delete(folder, true);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // next time
    }

    /// <summary>The files that differ from those that came with the game. What no game takes is passed over.</summary>
    internal static List<string> FindChanges(ServerManifest offered)
    {
        var bundles = ContentBundles.In(s_shippedFolder);
        return [.. offered.Keys.AsParallel().AsOrdered().Where(path => RequestFactory.IsSupported(path) && !IsShipped(path))];

        bool IsShipped(string path) =>
            offered[path]?.Inside is { } inside
                ? ContentBundles.DigestOf(s_shippedFolder, bundles[Path.GetFileName(path)]) == inside
                : CryptographyHelper.Md5(Path.Combine(s_shippedFolder, path)) == offered.GetHash(path);
    }

    /// <summary>Counts from the next start on.</summary>
    internal static void Install(string version, IEnumerable<string> paths)
    {
        string folder = Path.Combine(Home, version);
        string unfinished = folder + ".part";
        Delete([unfinished, folder]);
        Directory.CreateDirectory(unfinished);
        try
        {
            if (Path.Combine(s_shippedFolder, ResourceRoot.CatalogueName) is var catalogue && File.Exists(catalogue))
                File.Copy(catalogue, Path.Combine(unfinished, ResourceRoot.CatalogueName)); // it holds until another one comes
            foreach (string path in paths)
                Take(path, unfinished);
            ResourceRoot.TrimCatalogue(unfinished);
            Directory.Move(unfinished, folder);
        }
        catch
        {
            Delete([unfinished]); // the child needs the room
            throw;
        }
        s_isOnTrial = false;
        SafeFile.Write(Choice, $"{App.Version} {version}");
        Version = version;
    }

    static void Take(string path, string into)
    {
        string file = Files.PersistentAssets.RelativeToAbsolutePath(path);
        if (!path.EndsWith(BundleDownloadRequest.Extension, StringComparison.Ordinal))
        {
            string place = Path.Combine(into, path);
            Directory.CreateDirectory(Path.GetDirectoryName(place)!);
            File.Copy(file, place, true);
            return;
        }
        if (!new AssetBundleInfo(file).IsValid)
        {
            Files.PersistentAssets.Delete(path); // the next update fetches it again
            throw new InvalidDataException($"The bundle '{path}' is cut short.");
        }
        Bundle.Unpack(file, into);
    }
}
