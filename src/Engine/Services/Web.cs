using System.Diagnostics;

namespace Corvel.Engine;

public enum WebState
{
    InProgress,
    Success,
    ConnectionError,
    ProtocolError,
    ProcessingError,
}

/// <summary>Requests and addresses that leave the game.</summary>
public static class Web
{
    const int SecondsToRefuse = 10;

    static readonly HttpClient client = new(
        new SocketsHttpHandler
        {
            AutomaticDecompression = System.Net.DecompressionMethods.None,
            UseCookies = false,
            PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        }
    )
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    static Web() => Statics.OnReset(() => Opened = null);

    public static WebRequest Send(
        string method,
        string address,
        Dictionary<string, string>? headers = null,
        byte[]? body = null,
        IWebReceiver? receiver = null,
        Func<System.Security.Cryptography.X509Certificates.X509Certificate2, bool>? checkCertificate = null
    )
    {
        var request = new WebRequest
        {
            Method = method,
            Address = address ?? "",
            Headers = headers ?? [],
            Body = body,
            Receiver = receiver,
            Limits =
                method == "HEAD" ? WebLimits.Head
                : receiver is null ? WebLimits.Answer
                : WebLimits.None,
            CheckCertificate = checkCertificate,
        };
        var own = checkCertificate is null
            ? client
            : new HttpClient(
                new SocketsHttpHandler
                {
                    AutomaticDecompression = System.Net.DecompressionMethods.None,
                    UseCookies = false,
                    SslOptions =
                    {
                        RemoteCertificateValidationCallback = (_, certificate, _, errors) =>
                            errors == System.Net.Security.SslPolicyErrors.None
                            && certificate is not null
                            && checkCertificate(new System.Security.Cryptography.X509Certificates.X509Certificate2(certificate)),
                    },
                }
            )
            {
                Timeout = Timeout.InfiniteTimeSpan,
            };
        if (receiver is null)
            _ = Task.Run(() => request.Run(own));
        else
            Transfers.Add(request, own);
        return request;
    }

    public static WebRequest Get(string address) => Send("GET", address);

    /// <summary>Takes the addresses in place of the system; tests set it.</summary>
    public static Func<string, bool>? Opened { get; set; }

    /// <summary>Among the content that came with the game, or beside the program. The system would run whatever else it is given.</summary>
    static string? FindPage(string address)
    {
        if (!address.EndsWith(".html", StringComparison.Ordinal))
            return null;
        foreach (string folder in Assets.Roots.Where(root => !root.IsDelivered).Select(root => root.Folder).Append(Paths.Shipped))
        {
            string path = Path.IsPathRooted(address) ? Path.GetRelativePath(folder, address) : address;
            if (Paths.TryJoin(folder, path, out string page) && File.Exists(page))
                return page;
        }
        return null;
    }

    /// <summary>With the system's default program: https, mailto and the game's own pages only. An empty address opens nothing.</summary>
    /// <param name="refused">Comes in a later frame when nothing opened the address, also when the system finds that out by itself.</param>
    public static bool Open(string? address, Action? refused = null)
    {
        if (string.IsNullOrWhiteSpace(address))
            return false;
        bool isTried = Hand(address, refused);
        if (!isTried && refused is not null)
            MainThread.Post(refused);
        return isTried;
    }

    static bool Hand(string address, Action? refused)
    {
        bool isPage = false;
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.IsFile)
        {
            if (FindPage(uri?.LocalPath ?? address) is not { } page)
            {
                Log.Warning("An address was not opened: it is no page of the game.");
                return false;
            }
            isPage = true;
            address = page;
        }
        if (!isPage && uri!.Scheme is not ("https" or "mailto"))
        {
            Log.Warning($"An address of the kind '{uri.Scheme}' was not opened.");
            return false;
        }
        if (Opened is { } test)
            return test(address);
        try
        {
            var start = OperatingSystem.IsWindows()
                ? new ProcessStartInfo(address) { UseShellExecute = true }
                : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open") { ArgumentList = { address } };
            if (Process.Start(start) is { } opener)
                _ = Watch(opener, refused);
            return true;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or IOException)
        {
            Log.Warning($"The address could not be opened: {e.Message}");
            return false;
        }
    }

    /// <summary>A program that goes on is the browser itself: how that ends says nothing about the address.</summary>
    static async Task Watch(Process opener, Action? refused)
    {
        using (opener)
        using (var patience = new CancellationTokenSource(SecondsToRefuse * 1000))
        {
            try
            {
                await opener.WaitForExitAsync(patience.Token).ConfigureAwait(false);
            }
            catch (OperationCanceledException)
            {
                return;
            }
            if (opener.ExitCode == 0)
                return;
            Log.Warning($"No program opened the address: {opener.ExitCode}");
            if (refused is not null)
                MainThread.Post(refused);
        }
    }
}

public enum Reachability
{
    None,
    Carrier,
    Network,
}
