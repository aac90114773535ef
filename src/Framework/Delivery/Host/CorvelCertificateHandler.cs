using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Corvel.Downloads;

/// <summary>Looks at a host's certificate after the platform has found it issued for that host.</summary>
public class CorvelCertificateHandler
{
    /// <summary>True for a certificate that is valid today and leads to a trusted root.</summary>
    public bool ValidateCertificate(byte[] certificateData)
    {
        try
        {
            using var certificate = X509CertificateLoader.LoadCertificate(certificateData);
            using var chain = new X509Chain();
            chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
            return chain.Build(certificate);
        }
        catch (CryptographicException)
        {
            return false;
        }
    }
}
