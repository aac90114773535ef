using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Corvel.Authentication.Legacy;

/// <summary>Takes only a certificate with a public key that is known beforehand.</summary>
public sealed class CertificateHandler(string publicKey)
{
    readonly string _publicKey = publicKey;

    public bool ValidateCertificate(byte[] data)
    {
        ArgumentNullException.ThrowIfNull(data);
        try
        {
            using var certificate = X509CertificateLoader.LoadCertificate(data);
            return certificate.GetPublicKeyString() is { Length: > 0 } key && key == _publicKey;
        }
        catch (CryptographicException)
        {
            return false;
        }
    }
}
