/*
 * Checks what surrounds a download: the addresses and cookies that go out, the words for failures,
 * the digests and certificates, and how bundles and content keys are read. Each test gets its own
 * `DeliveryWorld`, which brings a game folder and a loopback web server, and the world is disposed
 * after it. A test first sets the configuration or writes the files it needs, then calls the code
 * under test. Those that ask the server wait with `Until` before they look at the result.
 */
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Corvel.Downloads;
using Corvel.Downloads.Dlc;
using Corvel.Downloads.Requests;
using Corvel.Downloads.Settings;
using Corvel.Downloads.Utilities;

namespace Corvel.Framework.Tests.Delivery;

/// <summary>What stands around the downloads: addresses, cookies, messages, digests, bundles, content keys.</summary>
public sealed class HostTests : IDisposable
{
    readonly DeliveryWorld world = new();

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("content.example", "https://content.example/1.4.0/dev/a%20b/Manifest.json")]
    [InlineData("content.example/beta", "https://content.example/beta/1.4.0/dev/a%20b/Manifest.json")]
    [InlineData("127.0.0.1:80", "http://127.0.0.1:80/1.4.0/dev/a%20b/Manifest.json")]
    public void Addresses_hold_the_games_version(string host, string expected)
    {
        App.Version = "1.4.0";
        DeliveryWorld.Configuration.RemoteHost = host;
        Assert.Equal(expected, AssetLocator.GetRemoteUri("a b/Manifest.json"));
    }

    /// <summary>
    /// The sub directory is joined only to a host that is there. An empty host has to stay empty:
    /// "/beta" would no longer look like a missing host.
    /// </summary>
    [Theory]
    [InlineData("content.example", "content.example/beta")]
    [InlineData("", "")]
    public void A_folder_without_a_host_is_no_host(string host, string expected)
    {
        TestHost.Write(
            Path.Combine(world.Game.DataFolder, "settings/Beta.asset.xml"),
            $"<AssetDownloaderConfiguration _remoteHost='{host}' _useSubDirectory='true' _subDirectory='beta'/>"
        );
        Assets.AddRoot(Path.Combine(world.Game.DataFolder, "settings"));
        Assert.Equal(expected, Assets.ByPath<AssetDownloaderConfiguration>("Beta")!.RemoteHost);
    }

    [Fact]
    public void Every_question_carries_the_hosts_cookies()
    {
        // A=1 stands here twice but goes out once; the pairs keep their order and are joined by a
        // semicolon.
        DeliveryWorld.Configuration.SignedCookiePairs = ["A=1", "B=2", "A=1"];
        world.Offer("a.txt", "1");
        var request = AssetDownloadRequest.CreateRequest("a.txt").StartDownload();
        // The wait below ends when this word is replaced, so an empty hash would count as an
        // answer too.
        string hash = "none";
        request.RequestServerHash(found => hash = found);
        world.Until(() => request.IsComplete && hash != "none");
        // One line is the download, the other the question for the hash. A question that was sent
        // twice would show here.
        Assert.Equal(2, world.Host.Asked.Count);
        Assert.All(world.Host.Asked, line => Assert.EndsWith(" Cookie: A=1;B=2", line));
    }

    [Fact]
    public void An_answer_without_an_end_does_not_fill_the_memory()
    {
        // One piece of 1 MiB is repeated up to 1 TiB, so the server needs little memory. As the
        // head names no length, the client can't refuse the body beforehand and has to stop while
        // it reads.
        world.Host.Files["endless"] = new LoopbackHost.Body(new byte[1 << 20], 1L << 40);
        world.Host.Faults["endless"] = LoopbackHost.Fault.WithoutLength;
        var request = Web.Get($"http://{world.Host.Address}/endless");
        world.Until(() => request.IsDone);
        // The head came through before the body was given up, so the code stays 200 although the
        // request failed.
        Assert.Equal((WebState.ProcessingError, 200), (request.State, request.ResponseCode));
    }

    [Fact]
    public void Failures_and_missing_files_have_an_answer()
    {
        Assert.Equal("ERROR_UNEXPECTED", ErrorMessages.GetDownloadFailureErrorMessage(FailReason.InvalidRequest));
        Assert.Equal("ERROR_DISK_FULL", ErrorMessages.GetDownloadFailureErrorMessage(FailReason.DiskFull));
        // A file that isn't there gives an empty digest, not an exception.
        Assert.Equal("", CryptographyHelper.Md5(Path.Combine(world.Folder, "none")));
        Assert.Equal("ui_fr.bundle", AssetDownloader.GetLocalizedBundleName("ui.bundle", "FR"));
    }

    [Fact]
    public void A_certificate_that_nobody_vouches_for_is_refused()
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest("CN=content.example", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        // Valid from yesterday until tomorrow, so the dates can't be the reason for the refusal;
        // only the missing issuer is left.
        using var own = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        Assert.False(new CorvelCertificateHandler().ValidateCertificate(own.RawData));
        // Three bytes are no certificate at all. That too must end in false and not in an
        // exception.
        Assert.False(new CorvelCertificateHandler().ValidateCertificate([1, 2, 3]));
    }

    [Fact]
    public void A_bundle_is_valid_when_it_is_as_long_as_it_says()
    {
        string folder = Directory.CreateDirectory(Path.Combine(world.Game.DataFolder, "pack")).FullName;
        File.WriteAllText(Path.Combine(folder, "a.txt"), "milk");
        string file = Path.Combine(world.Game.DataFolder, "a.bundle");
        Bundle.Write(folder, file);
        Assert.Equal((true, AssetBundleFormat.Engine53AndAbove), Look(file));
        // One byte too many breaks the length but not the head, so the format is still recognised.
        File.AppendAllText(file, "x");
        Assert.Equal((false, AssetBundleFormat.Engine53AndAbove), Look(file));
        // The signature is right, but the file ends two bytes later, before a format can be read.
        File.WriteAllBytes(file, [.. Bundle.Signature, 0, 0]);
        Assert.Equal((false, AssetBundleFormat.Unknown), Look(file));
        File.WriteAllText(file, "no bundle");
        Assert.Equal((false, AssetBundleFormat.Unknown), Look(file));
        Assert.Equal((false, AssetBundleFormat.Unknown), Look(file + ".none"));

        var raw = new byte[48];
        AssetBundleInfo.FileSignatures.Raw.CopyTo(raw, 0);
        raw[24] = 3; // the last cell of the format
        // The array is 48 bytes long, so with this value the file states its true length and
        // counts as valid.
        raw[45] = 48;
        File.WriteAllBytes(file, raw);
        world.Game.Expect("old raw format");
        Assert.Equal((true, AssetBundleFormat.Engine35To40), Look(file));

        static (bool, AssetBundleFormat) Look(string file) => (new AssetBundleInfo(file).IsValid, new AssetBundleInfo(file).Format);
    }

    [Fact]
    public void Content_keys_lead_to_paths_by_way_of_two_documents()
    {
        FileManager.Load();
        // Nested names are joined by dots, as in "audio.music.intro". Only strings inside a group
        // become keys here: the number under `volume` and the string at the top are left out.
        FileManager.DLCStructure!.LoadFromJsonString(
            """{"audio": {"music": {"intro": "INTRO", "end": "END", "gone": "GONE", "volume": 3}}, "text": "ignored"}"""
        );
        // INTRO leads to a path, END to an empty one, and GONE isn't there. An empty path is
        // reported like a missing one, as the message about END below shows.
        FileManager.DLCPaths!.LoadFromJsonString("""{"INTRO": "Audio/intro.mp3", "END": ""}""");
        Assert.Equal(["audio.music.end", "audio.music.gone", "audio.music.intro"], FileManager.DLCStructure);
        Assert.Equal("Audio/intro.mp3", FileManager.GetPath("audio.music.intro"));
        Assert.Equal("", FileManager.GetPath("audio.music.end"));
        Assert.Equal("", FileManager.GetPath("text"));
        Assert.Contains(world.Game.Lines, line => line.Text.EndsWith("Path Key END not found in DLC Paths!"));
        Assert.Contains(world.Game.Lines, line => line.Text.EndsWith("Key text not found in DLC Structure!"));
    }
}
