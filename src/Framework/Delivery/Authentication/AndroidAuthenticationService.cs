/*
 * Lets a plug-in report whether the player is authenticated, but asks it only after a signed
 * marker file has been verified. Refresh checks the file against the payload and public key of the
 * settings and then calls the plug-in; the answer arrives through OnStatusRefreshed, which raises
 * Updated on a change. CreateFile is the counterpart that signs the payload with the key from the
 * PKCS#12 file.
 */
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using System.Xml;

namespace Corvel.Authentication.Android;

/// <summary>What the plug-in of an Android build offers under "com.corvel.authentication.AndroidDeviceAuthenticator".</summary>
public interface IAndroidDeviceAuthenticator : IDisposable
{
    /// <summary>
    /// Called in the service's constructor, thus before any RefreshStatus, so that the plug-in
    /// knows where to report.
    /// </summary>
    void SetProxy(AndroidAuthenticationService proxy);
    void RefreshStatus();
}

/// <summary>Asks the makers' plug-in, but only on a device with a marker file that they have signed.</summary>
public sealed class AndroidAuthenticationService : IAuthenticationService, IDisposable
{
    const string SignaturePath = "//RSAKeyValue/Signature";
    /// <summary>
    /// Signing and verifying share this hash and the padding below; changing either makes marker
    /// files signed before fail.
    /// </summary>
    static readonly HashAlgorithmName s_hashAlgorithm = HashAlgorithmName.SHA1;
    static readonly RSASignaturePadding s_padding = RSASignaturePadding.Pkcs1;

    readonly IAndroidDeviceAuthenticator? _javaObject;

    public AndroidAuthenticationService(IAndroidDeviceAuthenticator? plugIn)
    {
        _javaObject = plugIn;
        _javaObject?.SetProxy(this);
    }

    /// <summary>
    /// Encoded anew at each read, so it follows the current settings.
    /// </summary>
    static byte[] s_payload => Encoding.UTF8.GetBytes(AuthenticationSettings.Current.Payload);

    /// <summary>The signing key is never part of the game.</summary>
    public static string PfxFilePath => Path.Combine(Paths.Settings, "Credentials", "corvel.p12");
    public static string SignatureFilePath => Path.Combine(Paths.Data, "corvel.xml");

    public event Action<IAuthenticationService>? Updated;
    public bool IsAuthenticated { get; private set; }

    public void Refresh()
    {
        // When the check fails nothing is asked, and IsAuthenticated keeps the value it had.
        if (VerifyFile(SignatureFilePath, s_payload))
            _javaObject?.RefreshStatus();
    }

    public void OnStatusRefreshed(bool isAuthenticated)
    {
        // Updated is raised for changes only. The state starts as false, so a first answer of
        // false stays silent.
        if (isAuthenticated == IsAuthenticated)
            return;
        IsAuthenticated = isAuthenticated;
        Updated?.Invoke(this);
    }

    /// <summary>Only the key of the settings counts, not the one that the file brings along.</summary>
    public static bool VerifyFile(string filePath, byte[] payload)
    {
        ArgumentNullException.ThrowIfNull(filePath);
        ArgumentNullException.ThrowIfNull(payload);
        // Without a configured key nothing can be verified, so the file is not even read.
        if (!File.Exists(filePath) || AuthenticationSettings.Current.PublicKey.Length == 0)
            return false;
        try
        {
            // No resolver, so the document cannot make the parser fetch external resources.
            var document = new XmlDocument { XmlResolver = null };
            document.Load(filePath);
            if (document.SelectSingleNode(SignaturePath)?.InnerText is not { Length: > 0 } signature)
                return false;
            using var key = RSA.Create();
            key.FromXmlString(AuthenticationSettings.Current.PublicKey);
            return key.VerifyData(payload, Convert.FromBase64String(signature), s_hashAlgorithm, s_padding);
        }
        catch (Exception e) when (e is XmlException or CryptographicException or FormatException or IOException)
        {
            // Malformed XML, a bad key, text that is not Base64 or a failed read all count as not
            // signed; other exceptions reach the caller.
            return false;
        }
    }

    public static void CreateFile(string filePath, byte[] payload, string password)
    {
        ArgumentNullException.ThrowIfNull(filePath);
        ArgumentNullException.ThrowIfNull(payload);
        ArgumentNullException.ThrowIfNull(password);
        using var certificate = LoadCertificateFromPfxFile(PfxFilePath, password);
        using var key = certificate?.GetRSAPrivateKey();
        // Null when the key file is missing, holds no certificate, or its first certificate has no
        // RSA private key; nothing is written then.
        if (key is null)
            return;
        var document = new XmlDocument { XmlResolver = null };
        // False exports the public half only, so the private key does not get into the marker
        // file.
        document.LoadXml(key.ToXmlString(false));
        var signature = document.CreateElement("Signature");
        signature.InnerText = Convert.ToBase64String(key.SignData(payload, s_hashAlgorithm, s_padding));
        // The root is the RSAKeyValue element from ToXmlString, so the signature lands where
        // SignaturePath looks for it.
        document.DocumentElement!.AppendChild(signature);
        SafeFile.Write(SignatureFilePath, document.OuterXml);
    }

    /// <summary>The file's first certificate; none when there is no file.</summary>
    public static X509Certificate2? LoadCertificateFromPfxFile(string filePath, string password)
    {
        ArgumentNullException.ThrowIfNull(filePath);
        ArgumentNullException.ThrowIfNull(password);
        // An empty collection gives null like a missing file, while a wrong password throws.
        return File.Exists(filePath) ? X509CertificateLoader.LoadPkcs12CollectionFromFile(filePath, password).FirstOrDefault() : null;
    }

    /// <summary>
    /// The service owns the plug-in it was given and ends it here.
    /// </summary>
    public void Dispose() => _javaObject?.Dispose();
}
