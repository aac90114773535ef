using System.Security.Cryptography;
using System.Text;
using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Settings;
using Corvel.Framework.Tests.Services;
using Corvel.Hardware.Services;
using Corvel.Permissions;

namespace Corvel.Framework.Tests.Delivery;

/// <summary>A game without a window that points at a host on this machine.</summary>
public sealed class DeliveryWorld : IDisposable
{
    public readonly TestHost Game = new();
    public readonly LoopbackHost Host = new();

    public DeliveryWorld()
    {
        Assets.AddRoot(Launch.Content);
        Configuration.RemoteHost = Host.Address;
        Paths.Shipped = Directory.CreateDirectory(Path.Combine(Game.DataFolder, "shipped")).FullName;
    }

    public static AssetDownloaderConfiguration Configuration => AssetDownloaderConfiguration.Instance!;
    public string Folder => Files.PersistentAssets.Path;

    /// <summary>Where the host has a content file.</summary>
    public static string Remote(string path) => $"{App.Version}/dev/{path}";

    public void Offer(string path, string text) => Host.Put(Remote(path), text);

    /// <summary>Offers files and the manifest that lists them.</summary>
    public void Publish(params (string Path, string Text)[] files)
    {
        foreach (var (path, text) in files)
            Offer(path, text);
        OfferManifest(files);
    }

    public void OfferManifest(params (string Path, string Text)[] files) =>
        Offer(
            ServerManifest.Filename,
            "{" + string.Join(",", files.Select(f => $"\"{f.Path}\": {{\"hash\": \"{Md5(f.Text)}\", \"date\": \"today\"}}")) + "}"
        );

    public static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    public void Keep(string path, string text) => TestHost.Write(Path.Combine(Folder, path), text);

    /// <summary>None when there is no such file; the game may delete it at any moment.</summary>
    public string? Read(string path)
    {
        try
        {
            return File.ReadAllText(Path.Combine(Folder, path));
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>Game time runs as fast as frames do, so that a minute of silence takes a moment.</summary>
    public void Until(Func<bool> condition, string what = "It")
    {
        var limit = DateTime.UtcNow.AddSeconds(20);
        while (!condition())
        {
            Assert.True(DateTime.UtcNow < limit, what + " did not happen.");
            Game.Frames(10);
            Thread.Sleep(1);
        }
    }

    /// <summary>Loads the manifests and takes up all that the host offers.</summary>
    public void Update()
    {
        ManifestManager.InitializeManifest();
        Until(() => !ManifestManager.IsInitializing, "The manifests");
        foreach (string path in ManifestManager.ServerManifest!.Keys)
            if (!ManifestManager.LocalManifest!.Contains(path))
                ManifestManager.LocalManifest.AddFromServerManifest(path, false);
        bool isComplete = false;
        ManifestManager.DownloadComplete += OnComplete;
        ManifestManager.UpdateAllOutdated();
        Until(() => isComplete, "The update");
        ManifestManager.DownloadComplete -= OnComplete;

        void OnComplete() => isComplete = true;
    }

    public static void SetFreeSpace(long bytes)
    {
        Drives.Source = () => [new Drive("small", bytes, long.MaxValue)];
        CoreServices.Set<IHardwareService>(new HardwareService(new PermissionsService()));
    }

    public void Dispose()
    {
        Host.Dispose();
        Game.Dispose();
    }
}
