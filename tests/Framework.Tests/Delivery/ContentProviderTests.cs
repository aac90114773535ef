/*
 * Checks ContentProvider against a loopback host: what it fetches, what it takes from disk and
 * what it reports. The constructor hooks three provider events to the list heard, and Download
 * clears that list, queues the addresses and runs frames until the callbacks have come. The tests
 * then compare heard, the questions the host was asked and the files under Paths.Data. Free disk
 * space is set by hand, because it decides whether a picture is stored.
 */
using Corvel.Downloads.Requests;

namespace Corvel.Framework.Tests.Delivery;

public sealed class ContentProviderTests : IDisposable
{
    readonly DeliveryWorld world = new();
    readonly ContentProvider provider = new();
    readonly List<string> heard = [];
    readonly byte[] picture = new Texture(3, 2).ToPng();

    public ContentProviderTests()
    {
        // One byte above the 1000000 at which Every_request_ends_in_its_callback finds a picture
        // left off the disk.
        DeliveryWorld.SetFreeSpace(1000001);
        provider.DownloadCompleted += r => heard.Add("completed " + r.LoadedFromCache);
        provider.DownloadFailed += r => heard.Add("failed " + r.ResponseCode);
        provider.RequestCompleted += () => heard.Add("all");
    }

    public void Dispose() => world.Dispose();

    string AddressOf(string path) => $"http://{world.Host.Address}/{path}";

    void Download(params string[] addresses)
    {
        heard.Clear();
        // The callback runs once for an address, not once for the whole call, so three addresses
        // need three calls to bring this to 0.
        int left = addresses.Length;
        provider.QueueRequest(addresses, () => left--);
        world.Until(() => left == 0, "The callback");
        // Whatever follows the last callback gets one more frame to reach heard before the caller
        // compares it.
        world.Game.Frame();
    }

    [Fact]
    public void A_picture_is_fetched_once()
    {
        world.Host.Put("icons/a b.png", picture);
        // The escaped %20 becomes a plain space in the name on disk, "a b.png".
        string address = AddressOf("icons/a%20b.png");
        Download(address);
        Assert.Equal(["completed False", "all"], heard);
        Assert.Equal(3, provider.GetTextureForUri(address)!.Width);
        Assert.True(File.Exists(Path.Combine(Paths.Data, "icons", "a b.png")));
        bool wasInsideCall = false;
        // A new provider remembers nothing, so it must find the picture on disk. It then calls
        // back before Download returns, and the host has still been asked once.
        new ContentProvider().Download(address, () => wasInsideCall = true);
        Assert.True(wasInsideCall);
        Assert.Single(world.Host.Asked);
    }

    [Fact]
    public void A_callback_that_fails_takes_nothing_from_the_others()
    {
        string[] addresses = [AddressOf("a.png"), AddressOf("b.png")];
        foreach (string name in (string[])["a.png", "b.png"])
            world.Host.Put(name, picture);
        Download(addresses);
        heard.Clear();
        world.Game.Expect("The screen is gone.");
        // Both pictures are on disk by now, so everything is heard inside this call and no frame
        // is needed. Each callback throws, yet the second picture and the closing "all" still
        // come.
        provider.QueueRequest(addresses, () => throw new InvalidOperationException("The screen is gone."));
        Assert.Equal(["completed True", "completed True", "all"], heard);
    }

    [Fact]
    public void Every_request_ends_in_its_callback()
    {
        world.Host.Put("half.png", picture);
        world.Host.Faults["half.png"] = LoopbackHost.Fault.Half;
        // Three ways to fail: a file the host lacks, a transfer that breaks off after a 200, and a
        // path that climbs out of the folder once unescaped, which gives -1. The list is sorted
        // because the order of the ends is not fixed, and no "all" follows failures.
        Download(AddressOf("none.png"), AddressOf("half.png"), AddressOf("..%2f..%2fsaves"));
        Assert.Equal(["failed -1", "failed 200", "failed 404"], heard.Order());
        Assert.Null(provider.GetTextureForRemoteUri(AddressOf("none.png")));
        Assert.False(File.Exists(Path.Combine(Paths.Data, "half.png")));
        DeliveryWorld.SetFreeSpace(1000000);
        world.Host.Put("a.png", picture);
        // Too little space does not hold up the callback; the picture is just not stored.
        Download(AddressOf("a.png"));
        Assert.False(File.Exists(Path.Combine(Paths.Data, "a.png")));
    }

    [Fact]
    public void Pictures_that_came_with_the_game_are_not_copied()
    {
        string file = Path.Combine(Paths.Shipped, "network/prod/Apps/icon.png");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, picture);
        Download("app:network/prod/Apps/icon.png");
        Assert.Equal(["completed True", "all"], heard);
        Assert.Equal(file, provider.LocalPath("app:network/prod/Apps/icon.png"));
        // Neither a missing file nor a path that leaves the shipped folder completes, but both
        // still call back, or Download would not return.
        Download("app:network/none.png", "app:../secret.png");
        Assert.DoesNotContain(heard, line => line.StartsWith("completed"));
    }

    [Fact]
    public void Sweeping_spares_what_is_in_use_and_the_saves()
    {
        string saves = Path.Combine(Paths.Data, "saves");
        File.WriteAllText(saves, "Yuzette");
        world.Host.Put("icons/a.png", picture);
        world.Host.Put("icons/b.png", picture);
        Download(AddressOf("icons/a.png"), AddressOf("icons/b.png"));
        // Two calls announce two owners, and sweeping waits until both have named what they use.
        // That is why b.png survives the first Mark and goes with the second.
        provider.RequiresCachedAssetCleanup();
        provider.RequiresCachedAssetCleanup();
        Mark("icons/a.png", "icons/");
        Assert.True(File.Exists(Path.Combine(Paths.Data, "icons/b.png")), "the second owner has not spoken yet");
        // A folder address ending in a placeholder means the same folder as "icons/".
        Mark("icons/a.png", "icons/{0}");
        Assert.Equal(["a.png"], Directory.GetFiles(Path.Combine(Paths.Data, "icons")).Select(Path.GetFileName));
        // These addresses name no folder below the root, where the saves lie, so nothing there may
        // be swept.
        Mark("icons/a.png", "");
        Mark("icons/a.png", "x.png");
        Assert.True(File.Exists(saves));

        void Mark(string used, string folder) =>
            provider.QueueCachedAssetsCleanup(new ContentProvider.CleanupCacheRequestInfo(AddressOf(folder)) { Uri = AddressOf(used) });
    }
}
