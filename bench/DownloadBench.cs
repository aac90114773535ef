/*
 * Compares the engine's downloader with a plain HttpClient on 10,000 small files, and watches
 * memory while one file of 1 GB comes in. Run starts this program again as the host, reads the
 * address from its first line of output and ends it by closing its input. Both measurements drive
 * the downloader by running frames until it reports that it is done. Run returns 0 if the time
 * ratio and the memory growth keep their limits.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Settings;
using Corvel.Engine;
using Corvel.Framework.Tests.Delivery;

/// <summary>Downloads from a host in another process.</summary>
static class DownloadBench
{
    const int Files = 10_000;
    const int Connections = 8;
    const int Rounds = 8;
    const double MostTimesPlain = 1.3;
    const long LargeFile = 1L << 30;
    const long MostGrowth = 64 << 20;
    const string LargeName = "large.mp4";

    /// <summary>The host's process. Its first line is its address.</summary>
    public static int Serve()
    {
        using var host = new LoopbackHost { KeepsNoRecord = true };
        var manifest = new StringBuilder("{");
        for (int i = 0; i < Files; i++)
        {
            // From 1400 bytes for file 0 to 2000 for file 9999, so requests weigh more than bytes.
            byte[] bytes = Encoding.UTF8.GetBytes(string.Concat(Enumerable.Repeat($"file {i} ", 200)));
            host.Put(Remote(NameOf(i)), bytes);
            manifest.Append($"\"{NameOf(i)}\": {{\"hash\": \"{Convert.ToHexStringLower(MD5.HashData(bytes))}\"}},");
        }
        // The last entry ends in a comma too, so the manifest's reader has to accept one before
        // the closing brace.
        host.Put(Remote(ServerManifest.Filename), manifest.Append('}').ToString());
        byte[] piece = new byte[1 << 20];
        new System.Random(1).NextBytes(piece);
        // Put in after the manifest is written and not listed there, so the update of the small
        // files doesn't fetch it.
        host.Files[Remote(LargeName)] = new LoopbackHost.Body(piece, LargeFile);
        // Printed when everything is in place, since the parent starts asking as soon as it has
        // this line.
        Console.WriteLine(host.Address);
        // Waits until the parent closes the input; ReadLine then returns null and the process
        // ends.
        Console.In.ReadLine();
        return 0;
    }

    static string Remote(string path) => $"{App.Version}/dev/{path}";

    /// <summary>
    /// Spreads the files over 100 folders: 1234 becomes 34/1234.txt.
    /// </summary>
    static string NameOf(int i) => $"{i % 100}/{i}.txt";

    public static int Run()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["host"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        using var host = Process.Start(start)!;
        string address = host.StandardOutput.ReadLine()!;
        string folder = Directory.CreateTempSubdirectory("downloads").FullName;
        try
        {
            // A single & runs the large file even if the small ones were too slow, so both figures
            // are printed.
            return MeasureSmallFiles(address, folder) & MeasureLargeFile(address, folder) ? 0 : 1;
        }
        finally
        {
            // Has to come before WaitForExit: the host waits for its input to end, and each would
            // wait for the other.
            host.StandardInput.Close();
            host.WaitForExit();
            Directory.Delete(folder, true);
        }
    }

    static bool MeasureSmallFiles(string address, string folder)
    {
        List<double> plain = [];
        List<double> ours = [];
        for (int round = 0; round <= Rounds; round++)
        {
            string plainFolder = Path.Combine(folder, $"plain{round}");
            // Runs on the thread pool, so that the awaits don't need this thread, which blocks
            // here until they are done.
            double plainTime = Task.Run(() => FetchPlainly(address, plainFolder)).GetAwaiter().GetResult();
            double ownTime = Update(address, Path.Combine(folder, $"own{round}"));
            if (round == 0)
                continue; // warms up
            plain.Add(plainTime);
            ours.Add(ownTime);
        }
        // Compares the fastest rounds, as those were disturbed least: 1.25 s against 1.00 s gives
        // 1.25 and passes.
        double times = ours.Min() / plain.Min();
        Console.WriteLine(
            $"{Files} small files: {ours.Min():0.00} s, a plain client {plain.Min():0.00} s, {times:0.00} times as long (at most {MostTimesPlain})"
        );
        return times <= MostTimesPlain;
    }

    static async Task<double> FetchPlainly(string address, string folder)
    {
        using var client = new HttpClient();
        // The folders of NameOf, made before the clock starts.
        for (int i = 0; i < 100; i++)
            Directory.CreateDirectory(Path.Combine(folder, i.ToString()));
        long start = Stopwatch.GetTimestamp();
        // Increment returns the new value, so the first worker to ask gets 0. The workers share
        // this counter, which gives each file to one of them; a worker stops when its number
        // reaches Files.
        int next = -1;
        await Task.WhenAll(Enumerable.Range(0, Connections).Select(_ => Task.Run(Work)));
        return Stopwatch.GetElapsedTime(start).TotalSeconds;

        async Task Work()
        {
            int i;
            while ((i = Interlocked.Increment(ref next)) < Files)
            {
                using var body = await client.GetStreamAsync($"http://{address}/{Remote(NameOf(i))}");
                using var file = File.Create(Path.Combine(folder, NameOf(i)));
                await body.CopyToAsync(file);
            }
        }
    }

    static void Begin(string address, string folder)
    {
        MainThread.Adopt();
        Statics.Reset();
        Log.ToConsole = false;
        Paths.Use(folder);
        Assets.AddRoot("content");
        AssetDownloaderConfiguration.Instance!.RemoteHost = address;
    }

    /// <summary>All that a game does that has nothing yet.</summary>
    static double Update(string address, string folder)
    {
        Begin(address, folder);
        ManifestManager.InitializeManifest();
        RunFrames(() => ManifestManager.IsInitializing);
        // Enters every file of the server's list locally before the clock starts, so that the
        // update finds them outdated and the time covers the downloading alone.
        foreach (string path in ManifestManager.ServerManifest!.Keys)
            ManifestManager.LocalManifest!.AddFromServerManifest(path, false);
        long start = Stopwatch.GetTimestamp();
        ManifestManager.UpdateAllOutdated();
        RunFrames(() => ManifestManager.BulkRequest!.IsDownloading);
        double time = Stopwatch.GetElapsedTime(start).TotalSeconds;
        // Without this check an update that left files out would look fast.
        if (ManifestManager.OutdatedFiles.Count > 0)
            throw new InvalidOperationException($"{ManifestManager.OutdatedFiles.Count} files are missing.");
        App.Shutdown();
        return time;
    }

    /// <summary>As behind a loading screen: frames follow each other, but the game's clock must not outrun the network.</summary>
    static void RunFrames(Func<bool> condition)
    {
        while (condition())
        {
            FrameLoop.Run(false);
            Thread.Sleep(1);
        }
    }

    static bool MeasureLargeFile(string address, string folder)
    {
        Begin(address, Path.Combine(folder, "large"));
        var request = RequestFactory.CreateRequest(LargeName);
        using var self = Process.GetCurrentProcess();
        // Clears away what the small files left, so that the starting figure is not raised by
        // garbage.
        GC.Collect();
        self.Refresh();
        long before = self.WorkingSet64;
        long most = before;
        long start = Stopwatch.GetTimestamp();
        request.StartDownload();
        // The condition is asked before each frame, so it also serves to sample the memory. The
        // process's own peak would not do, as it may stem from the small files.
        RunFrames(() =>
        {
            self.Refresh();
            most = Math.Max(most, self.WorkingSet64);
            return request.IsDownloading;
        });
        double time = Stopwatch.GetElapsedTime(start).TotalSeconds;
        long growth = most - before;
        Console.WriteLine($"1 GB in {time:0.0} s, memory grew by {growth >> 20} MB (at most {MostGrowth >> 20})");
        return request.IsComplete && growth <= MostGrowth;
    }
}
