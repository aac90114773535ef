/*
 * Checks that an update cut short leaves whole files and a local manifest that agrees with them.
 * For each kill, Run publishes a new version on its own host, starts this program as a child that
 * updates a folder, and kills it at a random moment. It then compares the files on disk with those
 * after the last kill, with the published digests and with what the manifest code reads in this
 * process. A last undisturbed update must bring every file to the server's version.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Settings;
using Corvel.Engine;
using Corvel.Framework.Tests.Delivery;

/// <summary>Kills a program in the middle of its updates, and looks what the next start finds in the content folder.</summary>
static class InterruptedUpdates
{
    const int Files = 300;
    const int MostBytes = 300_000;
    const int MostQuestions = 110; // as many files as change, and the manifest
    const int LongestRest = 50_000; // turns of an empty loop, up to about a millisecond

    /// <summary>
    /// Grows with each version. A file on disk whose digest isn't here is neither an old nor a new
    /// one, so it was written in part or mixed.
    /// </summary>
    static readonly HashSet<string> published = []; // digests of every version

    public static int Run(int times)
    {
        string folder = Directory.CreateTempSubdirectory("updates").FullName;
        using var host = new LoopbackHost();
        var random = new System.Random(3);
        int lost = 0;
        int broken = 0;
        int wrong = 0;
        int inTheMiddle = 0;
        Dictionary<string, string> before = [];
        for (int kill = 0; kill < times; kill++)
        {
            Publish(host, kill, random);
            // The child's progress is measured by this count, so it has to start from nothing.
            host.Asked.Clear();
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["update", folder, host.Address]) { RedirectStandardOutput = true };
            using var child = Process.Start(start)!;
            var done = child.StandardOutput.ReadLineAsync();
            int questions = random.Next(1, MostQuestions);
            // Also ends when the child reports that it is done, as it may ask fewer questions than
            // were drawn.
            SpinWait.SpinUntil(() => host.Asked.Count >= questions || done.IsCompleted);
            Thread.SpinWait(random.Next(LongestRest)); // anywhere between two answers
            child.Kill();
            child.WaitForExit();

            // Taken before the manifest code runs here, so it shows what the kill left behind.
            var now = FilesIn(folder);
            lost += before.Keys.Except(now.Keys).Count();
            broken += now.Values.Count(digest => !published.Contains(digest));
            // Compares pairs of path and digest, so a new file counts as well as a changed one.
            bool hasChanged = now.Except(before).Any();
            before = now;
            Begin(folder, host.Address);
            Initialize();
            // Counts files the local manifest says exist under a hash that the disk doesn't bear
            // out. A file that is not there gives null and counts too.
            wrong += ManifestManager.LocalManifest!.Count(path =>
                ManifestManager.LocalManifest![path]!.Exists && now.GetValueOrDefault(path) != ManifestManager.LocalManifest.GetHash(path)
            );
            // In the middle means that something changed and yet some file isn't at the server's
            // version. Kills before the first change or after the last don't count, which shows
            // how many really tested anything.
            if (
                hasChanged
                && ManifestManager.ServerManifest!.Any(path => now.GetValueOrDefault(path) != ManifestManager.ServerManifest!.GetHash(path))
            )
                inTheMiddle++;
            App.Shutdown();
        }
        // The folder is left as the last kill had it, so this update has to recover from that.
        Begin(folder, host.Address);
        Update();
        int missing = ManifestManager.ServerManifest!.Count(path =>
            FilesIn(folder).GetValueOrDefault(path) != ManifestManager.ServerManifest!.GetHash(path)
        );
        Directory.Delete(folder, true);
        Console.WriteLine(
            $"{times} kills, {inTheMiddle} in the middle of an update: {lost} files lost, {broken} broken, {wrong} taken for others, {missing} missing after a last update"
        );
        return lost + broken + wrong + missing == 0 ? 0 : 1;
    }

    /// <summary>A third of the files changes.</summary>
    static void Publish(LoopbackHost host, int version, System.Random random)
    {
        for (int i = 0; i < Files; i++)
        {
            // Version 0 writes every file; later a file is skipped in two cases of three, so about
            // 100 of the 300 change.
            if (version > 0 && random.Next(3) > 0)
                continue;
            byte[] bytes = new byte[random.Next(1, MostBytes)];
            random.NextBytes(bytes);
            host.Put(Remote(NameOf(i)), bytes);
        }
        var manifest = new StringBuilder("{");
        for (int i = 0; i < Files; i++)
        {
            // Taken from what the host holds, so an unchanged file keeps its digest and isn't
            // outdated.
            string digest = Convert.ToHexStringLower(MD5.HashData(host.Files[Remote(NameOf(i))].Piece));
            published.Add(digest);
            manifest.Append($"\"{NameOf(i)}\": {{\"hash\": \"{digest}\"}},");
        }
        host.Put(Remote(ServerManifest.Filename), manifest.Append('}').ToString());
    }

    static string Remote(string path) => $"{App.Version}/dev/{path}";

    static string NameOf(int i) => $"{i % 7}/{i}.txt";

    static Dictionary<string, string> FilesIn(string folder)
    {
        // The folder may not exist yet if the first child was killed early; that counts as no
        // files.
        string content = Path.Combine(folder, "Delivered");
        if (!Directory.Exists(content))
            return [];
        // Paths get forward slashes to match the names in the manifest. What lies in Temp is left
        // out, so a download that was cut short there is not taken for a broken file.
        return Directory
            .EnumerateFiles(content, "*.txt", SearchOption.AllDirectories)
            .Select(file => (Path: Path.GetRelativePath(content, file).Replace('\\', '/'), File: file))
            .Where(file => !file.Path.StartsWith("Temp/"))
            .ToDictionary(file => file.Path, file => Convert.ToHexStringLower(MD5.HashData(File.ReadAllBytes(file.File))));
    }

    /// <summary>The program that is killed.</summary>
    public static int UpdateOnce(string folder, string address)
    {
        Begin(folder, address);
        Update();
        Console.WriteLine("done");
        // Stays alive after the update, so that the parent has a process to kill.
        Thread.Sleep(Timeout.Infinite);
        return 0;
    }

    static void Begin(string folder, string address)
    {
        MainThread.Adopt();
        // The process checks many versions one after another, and each check should begin like a
        // fresh start.
        Statics.Reset();
        Log.ToConsole = false;
        Paths.Use(folder);
        Assets.AddRoot("content");
        AssetDownloaderConfiguration.Instance!.RemoteHost = address;
    }

    static void Initialize()
    {
        ManifestManager.InitializeManifest();
        while (ManifestManager.IsInitializing)
            RunFrame();
    }

    static void Update()
    {
        Initialize();
        foreach (string path in ManifestManager.ServerManifest!.Keys)
            if (!ManifestManager.LocalManifest!.Contains(path))
                ManifestManager.LocalManifest.AddFromServerManifest(path, false);
        ManifestManager.UpdateAllOutdated();
        // The pattern also ends the loop when there is no bulk request.
        while (ManifestManager.BulkRequest is { IsDownloading: true })
            RunFrame();
    }

    static void RunFrame()
    {
        FrameLoop.Run(false);
        Thread.Sleep(1);
    }
}
