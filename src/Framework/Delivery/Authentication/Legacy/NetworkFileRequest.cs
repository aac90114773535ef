using Corvel.Networking;

namespace Corvel.Authentication.Legacy;

/// <summary>Looks for a marker file on a host that only the makers' own network has.</summary>
public sealed class NetworkFileRequest
{
    const string MarkerFile = "/internaldevice.json";

    public event Action<bool>? RequestComplete;

    public void Send()
    {
        if (
            CorvelInternetReachability.Instance.NetworkReachability == Reachability.Network
            && AuthenticationSettings.Current is { LocalHost.Length: > 0, LocalHostKey.Length: > 0 }
        )
            DownloadInternalFile();
        else
            RequestComplete?.Invoke(false);
    }

    public void DownloadInternalFile()
    {
        var settings = AuthenticationSettings.Current;
        var handler = new CertificateHandler(settings.LocalHostKey);
        Web.Send("GET", "https://" + settings.LocalHost + MarkerFile, checkCertificate: certificate =>
            handler.ValidateCertificate(certificate.RawData)
        ).Completed += OnRequestCompleted;
    }

    public void OnRequestCompleted(Operation operation)
    {
        ArgumentNullException.ThrowIfNull(operation);
        RequestComplete?.Invoke(operation is WebRequest { ResponseCode: 200 });
    }
}
