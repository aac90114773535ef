/*
 * Packs folders into bundle files and opens them again, checking both what a good one offers and
 * when one is refused. Everything is written below the host's data folder. Opening unpacks into
 * the cache, so the size after unpacking matters, not that of the file.
 */
namespace Corvel.Engine.Tests.Content;

public sealed class BundleTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_bundle_gives_its_assets_by_name_while_it_is_open()
    {
        string folder = host.DataFolder + "/made";
        string file = host.DataFolder + "/voices";
        Directory.CreateDirectory(folder + "/Texts");
        File.WriteAllText(folder + "/Texts/Hello.txt", "hello");
        Bundle.Write(folder, file);
        var bundle = Bundle.Open(file)!;
        // The name needs neither folder nor ending, and its case does not matter.
        Assert.True(bundle.Contains("hello"));
        Assert.Equal("hello", bundle.Load<TextAsset>("Hello")!.Text);
        Assert.Null(bundle.Load<TextAsset>("Goodbye"));
        Assert.Equal([bundle], Bundle.AllOpen);
        bundle.Unload(true);
        // Unloading also takes the asset away from the lookup by path.
        Assert.Null(Assets.ByPath<TextAsset>("Texts/Hello"));
        Assert.Empty(Bundle.AllOpen);
    }

    [Fact]
    public void A_file_that_was_cut_short_is_refused()
    {
        string file = host.DataFolder + "/cut";
        Directory.CreateDirectory(host.DataFolder + "/empty");
        Bundle.Write(host.DataFolder + "/empty", file);
        // Drops the last three bytes, which even a bundle of an empty folder cannot spare.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..^3]);
        host.Expect("is no bundle");
        Assert.Null(Bundle.Open(file));
    }

    /// <summary>
    /// The first row lacks disk space, the second fits, and the third is refused for its size
    /// alone, however much is free.
    /// </summary>
    [Theory]
    [InlineData(1_000_000, 500_000, false)]
    [InlineData(1_000_000, 5_000_000, true)]
    [InlineData(501_000_000, long.MaxValue, false)]
    public void A_small_bundle_that_would_fill_the_disk_is_refused(int bytes, long free, bool isOpened)
    {
        string folder = Directory.CreateDirectory(host.DataFolder + "/zeros").FullName;
        string file = host.DataFolder + "/bomb";
        // The stream must be closed before Write reads the file.
        using (var zeros = File.Create(folder + "/zeros.txt"))
            zeros.SetLength(bytes);
        Bundle.Write(folder, file);
        // Zeros pack so well that the file itself gives no hint of its contents' size.
        Assert.InRange(new FileInfo(file).Length, 1, 1_000_000);
        Drives.Source = () => [new Drive("/", free, long.MaxValue)];
        host.Expect("A bundle would take");
        Assert.Equal(isOpened, Bundle.Open(file) is not null);
        // A refused bundle must leave nothing unpacked behind.
        Assert.Equal(isOpened, Directory.GetFiles(Paths.Cache, "zeros.txt", SearchOption.AllDirectories).Length > 0);
    }
}
