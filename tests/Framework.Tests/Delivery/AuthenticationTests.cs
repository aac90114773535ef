/*
 * Tests the ways in which a device or build is recognised as the makers' own: an installed
 * package, a signed marker file, the identifier of the build, and the older check by device name
 * and host key. The constructor creates an RSA key with a certificate and writes settings that
 * carry its public half, so the tests can sign files that the services accept. One plug-in class
 * plays the device; tests set what it reports and count what it is asked. The plug-ins, the app's
 * identity and the reachability are static, so a test sets those it depends on.
 */
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Corvel.Authentication;
using Corvel.Authentication.Android;
using Corvel.Authentication.Initialization;
using Corvel.Authentication.iOS;
using Corvel.Authentication.Legacy;
using Corvel.Initialization;

namespace Corvel.Framework.Tests.Delivery;

public sealed class AuthenticationTests : IDisposable
{
    readonly TestHost host = new();
    readonly RSA key = RSA.Create(1024);
    readonly X509Certificate2 certificate;

    public AuthenticationTests()
    {
        certificate = Certify(key);
        string content = Path.Combine(host.DataFolder, "content/Initialization");
        Directory.CreateDirectory(content);
        // The settings are named by their path below the content root without the ending, so this
        // one leads to Own.asset.xml beside it.
        File.WriteAllText(Path.Combine(content, "FrameworkSettings.asset.xml"), "<FrameworkSettings _settings='Initialization/Own'/>");
        // The key is itself XML and must be escaped to fit in an attribute. Passing false leaves
        // the private parts out.
        File.WriteAllText(
            Path.Combine(content, "Own.asset.xml"),
            $"""
            <AuthenticationSettings _authenticatorPackage="com.makers.key" _enterpriseOrganisation="makers.own" _payload="ours"
              _publicKey="{System.Security.SecurityElement.Escape(
                key.ToXmlString(false)
            )}" _localHost="files.makers.own" _localHostKey="00"/>
            """
        );
        // The root is the folder above Initialization, since asset names begin with
        // "Initialization/".
        Assets.AddRoot(Path.GetDirectoryName(content)!);
    }

    public void Dispose()
    {
        certificate.Dispose();
        key.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// The certificate signs itself and is valid from yesterday until tomorrow, so small clock
    /// differences do not matter.
    /// </summary>
    static X509Certificate2 Certify(RSA key) =>
        new CertificateRequest("CN=makers", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1).CreateSelfSigned(
            DateTimeOffset.UtcNow.AddDays(-1),
            DateTimeOffset.UtcNow.AddDays(1)
        );

    /// <summary>
    /// Answers for three interfaces at once. Packages may be null, for a device that gives no list,
    /// and Asked counts the calls of RefreshStatus.
    /// </summary>
    sealed class PlugIn : IAndroidAppSecurity, IAndroidDevice, IAndroidDeviceAuthenticator
    {
        public string[]? Packages;
        public string Name = "";
        public int Asked;

        public string[]? GetInstalledPackageNames() => Packages;

        public string? GetDeviceName() => Name;

        public bool HasInternalFile(string folder, string fileName) => false;

        public void SetProxy(AndroidAuthenticationService proxy) { }

        public void RefreshStatus() => Asked++;

        public void Dispose() { }
    }

    [Fact]
    public void A_desktop_is_nobodys_own_device()
    {
        ModuleInitializer module = DataAsset.Create<AuthenticationInitializer>();
        module.Initialize();
        Assert.True(module.IsInitialized);
        Assert.False(CoreServices.Get<IAuthenticationService>()!.IsAuthenticated);
    }

    [Fact]
    public void An_app_that_only_the_makers_have_tells_their_devices()
    {
        var plugIn = new PlugIn();
        AndroidInternalAppAuthenticationService.PlugIn = plugIn;
        var service = new AndroidInternalAppAuthenticationService();
        List<bool> heard = [];
        service.Updated += s => heard.Add(s.IsAuthenticated);
        // Each refresh reports once. The package list without the key gives false, with it true;
        // null tells nothing and keeps the true from before, while an empty list is a real answer
        // and gives false.
        foreach (
            string[]? packages in (string[]?[])
                [
                    ["a"],
                    ["a", "com.makers.key"],
                    null,
                    [],
                ]
        )
        {
            plugIn.Packages = packages;
            service.Refresh();
        }
        Assert.Equal([false, true, true, false], heard);
    }

    [Fact]
    public void A_marker_file_counts_only_when_the_makers_signed_it()
    {
        string file = AndroidAuthenticationService.SignatureFilePath;
        var plugIn = new PlugIn();
        using var service = new AndroidAuthenticationService(plugIn);
        byte[] payload = "ours"u8.ToArray();
        // Without a certificate file there is nothing to sign with, and the call must leave no
        // marker behind.
        AndroidAuthenticationService.CreateFile(file, payload, "word"); // nobody has a key here
        Assert.False(File.Exists(file));
        Directory.CreateDirectory(Path.GetDirectoryName(AndroidAuthenticationService.PfxFilePath)!);
        // The password has to match the one given to CreateFile, which opens this file to sign.
        File.WriteAllBytes(AndroidAuthenticationService.PfxFilePath, certificate.Export(X509ContentType.Pfx, "word"));
        AndroidAuthenticationService.CreateFile(file, payload, "word");
        Assert.True(AndroidAuthenticationService.VerifyFile(file, payload));
        // The signature covers the payload, so the same file does not vouch for other bytes.
        Assert.False(AndroidAuthenticationService.VerifyFile(file, "theirs"u8.ToArray()));
        service.Refresh();
        // A valid marker lets the refresh through to the device. This count is the baseline for
        // the two bad files below.
        Assert.Equal(1, plugIn.Asked);

        // This marker is well formed, but its key is not the one in the settings. The next is
        // broken XML. Neither may reach the device, so Asked stays at 1, and neither may throw.
        using var other = RSA.Create(1024);
        using var foreign = Certify(other);
        File.WriteAllBytes(AndroidAuthenticationService.PfxFilePath, foreign.Export(X509ContentType.Pfx, "word"));
        AndroidAuthenticationService.CreateFile(file, payload, "word");
        service.Refresh();
        File.WriteAllText(file, "<RSAKeyValue><Signature>?</Signature>");
        service.Refresh();
        Assert.Equal(1, plugIn.Asked);
    }

    [Fact]
    public void A_build_for_the_makers_counts_whatever_the_device_says()
    {
        string product = App.ProductName;
        string identifier = App.Identifier;
        string folder = App.FolderName;
        // The identifier begins with the organisation from the settings, "makers.own", after
        // "com.". The device then says false and the build counts nevertheless.
        App.Introduce(product, "com.makers.own.kitchen", folder);
        using var service = new iOSAuthenticationService();
        iOSAuthenticationService.OnRefreshStatusCompleted(false);
        // Put back before the first assertion, so that a failure does not leave a false identity
        // to other tests. The service keeps its answer until the next report, which turns it to
        // false.
        App.Introduce(product, identifier, folder);
        Assert.True(service.IsAuthenticated);
        iOSAuthenticationService.OnRefreshStatusCompleted(false);
        Assert.False(service.IsAuthenticated);
    }

    [Fact]
    public void The_older_way_goes_by_name_and_by_a_host_with_a_known_key()
    {
        var plugIn = new PlugIn { Name = "Tablet" };
        AndroidDevice.PlugIn = plugIn;
        using var service = new Corvel.Authentication.Legacy.Services.AuthenticationService();
        int heard = 0;
        service.Updated += _ => heard++;
        Reach.Forced = Reachability.Carrier;
        service.Refresh(); // asks nobody
        Assert.Equal((false, 0), (service.IsAuthenticated, heard));
        // The new name counts at once, without a refresh; the refresh is only needed to raise
        // Updated.
        plugIn.Name = "CORVEL 7";
        Assert.True(service.IsAuthenticated);
        service.Refresh();
        Assert.Equal(1, heard);
        Assert.Throws<InvalidOperationException>(() => Corvel.Authentication.Legacy.Device.IsInternal = false);

        // The key string is upper-case hexadecimal and compared exactly, so the same key in lower
        // case is refused. Bytes that are no certificate must give false and not an exception.
        string known = certificate.GetPublicKeyString();
        Assert.True(new CertificateHandler(known).ValidateCertificate(certificate.RawData));
        Assert.False(new CertificateHandler(known.ToLowerInvariant()).ValidateCertificate(certificate.RawData));
        Assert.False(new CertificateHandler("").ValidateCertificate([1, 2]));
    }
}
