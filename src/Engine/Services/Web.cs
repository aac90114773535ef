using System.Diagnostics;
using System.Net.Http.Headers;

namespace Corvel.Engine;

public enum WebState
{
    InProgress,
    Success,
    ConnectionError,
    ProtocolError,
    ProcessingError,
}

/// <summary>Takes a body piece by piece, on the main thread.</summary>
public interface IWebReceiver
{
    void Begin(long length);

    /// <summary>False stops the transfer.</summary>
    bool Take(byte[] bytes, int count);
    void Complete();
}

/// <summary>One request on its way. Its completion comes once, on the main thread, never inside the call.</summary>
public sealed class WebRequest : Operation
{
    readonly CancellationTokenSource stop = new();

    public required string Address { get; init; }
    public required string Method { get; init; }
    public Dictionary<string, string> Headers { get; init; } = [];
    public byte[]? Body { get; init; }
    public IWebReceiver? Receiver { get; init; }

    /// <summary>May only be stricter than the standard check.</summary>
    public Func<System.Security.Cryptography.X509Certificates.X509Certificate2, bool>? CheckCertificate { get; init; }

    public WebState State { get; private set; }

    /// <summary>-1 until finished, 0 without an answer.</summary>
    public int ResponseCode { get; private set; } = -1;
    public Dictionary<string, string> ResponseHeaders { get; } = new(StringComparer.OrdinalIgnoreCase);
    public byte[] Bytes { get; private set; } = [];
    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);
    public long ReceivedBytes { get; private set; }
    public override float Progress { get; set; }

    public void Abort() => stop.Cancel();

    internal async Task Run(HttpClient client)
    {
        var state = WebState.Success;
        string? error = null;
        int code = 0;
        byte[] bytes = [];
        try
        {
            if (!Uri.TryCreate(Address, UriKind.Absolute, out var uri))
                throw new HttpRequestException("No valid address.");
            using var message = new HttpRequestMessage(new HttpMethod(Method), uri);
            if (Body is not null)
                message.Content = new ByteArrayContent(Body);
            foreach (var (name, value) in Headers)
                if (!message.Headers.TryAddWithoutValidation(name, value))
                    (message.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);
            using var limit = CancellationTokenSource.CreateLinkedTokenSource(stop.Token);
            if (Method == "HEAD")
                limit.CancelAfter(TimeSpan.FromSeconds(30));
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, limit.Token).ConfigureAwait(false);
            code = (int)answer.StatusCode;
            foreach (var header in answer.Headers.Concat(answer.Content.Headers))
                ResponseHeaders[header.Key] = string.Join(", ", header.Value);
            long length = answer.Content.Headers.ContentLength ?? -1;
            if (Receiver is not null)
                await OnMain(() =>
                    {
                        Receiver.Begin(length);
                        return true;
                    })
                    .ConfigureAwait(false);
            using var body = await answer.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
            using var all = new MemoryStream();
            var piece = new byte[65536];
            int n;
            while ((n = await body.ReadAsync(piece, limit.Token).ConfigureAwait(false)) > 0)
            {
                ReceivedBytes += n;
                Progress = length > 0 ? ReceivedBytes / (float)length : 0;
                if (Receiver is null)
                    all.Write(piece, 0, n);
                else
                {
                    var copy = piece.AsSpan(0, n).ToArray();
                    if (!await OnMain(() => Receiver.Take(copy, copy.Length)).ConfigureAwait(false))
                    {
                        state = WebState.ProcessingError;
                        error = "The transfer was stopped.";
                        break;
                    }
                }
            }
            bytes = all.ToArray();
            if (code >= 400)
            {
                state = WebState.ProtocolError;
                error = $"HTTP/1.1 {code} {answer.ReasonPhrase}";
            }
        }
        catch (OperationCanceledException)
        {
            state = WebState.ConnectionError;
            error = stop.IsCancellationRequested ? "Request aborted" : "Request timeout";
        }
        catch (Exception e)
        {
            state = WebState.ConnectionError;
            error = e.InnerException?.Message ?? e.Message;
        }
        MainThread.Post(() =>
        {
            State = state;
            ResponseCode = code;
            Bytes = bytes;
            if (error is null)
            {
                Receiver?.Complete();
                Finish();
            }
            else
                Fail(error);
        });
    }

    static Task<bool> OnMain(Func<bool> call)
    {
        var done = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        MainThread.Post(() =>
        {
            try
            {
                done.SetResult(call());
            }
            catch (Exception e)
            {
                Log.Exception(e);
                done.SetResult(false);
            }
        });
        return done.Task;
    }
}

/// <summary>Requests and addresses that leave the game.</summary>
public static class Web
{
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
        _ = Task.Run(() => request.Run(own));
        return request;
    }

    public static WebRequest Get(string address) => Send("GET", address);

    /// <summary>Takes the addresses in place of the system; tests set it.</summary>
    public static Func<string, bool>? Opened { get; set; }

    /// <summary>With the system's default program: https, mailto and the game's own pages only. An empty address opens nothing.</summary>
    public static bool Open(string? address)
    {
        if (string.IsNullOrWhiteSpace(address))
            return false;
        bool isPage = false;
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.IsFile)
        {
            string path = uri is { IsFile: true } ? Path.GetRelativePath(Paths.Shipped, uri.LocalPath) : address;
            if (!Paths.TryJoin(Paths.Shipped, path, out string page) || !File.Exists(page))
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
            Process.Start(start)?.Dispose();
            return true;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or IOException)
        {
            Log.Warning($"The address could not be opened: {e.Message}");
            return false;
        }
    }
}

public enum Reachability
{
    None,
    Carrier,
    Network,
}

/// <summary>Whether the world can be reached. A game whose content is all local always answers yes.</summary>
public static class Reach
{
    static Reachability? forced;

    static Reach() =>
        Statics.OnReset(() =>
        {
            forced = null;
            Changed = null;
            IsOfflineBuild = true;
        });

    public static bool IsOfflineBuild { get; set; } = true;
    public static event Action<Reachability>? Changed;

    /// <summary>A developer's switch, and tests'.</summary>
    public static Reachability? Forced
    {
        get => forced;
        set
        {
            forced = value;
            MainThread.Post(() => Changed?.Invoke(Now));
        }
    }

    public static Reachability Now
    {
        get
        {
            if (forced is { } f)
                return f;
            if (IsOfflineBuild)
                return Reachability.Network;
            try
            {
                foreach (var i in System.Net.NetworkInformation.NetworkInterface.GetAllNetworkInterfaces())
                    if (
                        i is
                        {
                            OperationalStatus: System.Net.NetworkInformation.OperationalStatus.Up,
                            NetworkInterfaceType: not System.Net.NetworkInformation.NetworkInterfaceType.Loopback
                        }
                    )
                        return Reachability.Network;
            }
            catch (System.Net.NetworkInformation.NetworkInformationException) { }
            return Reachability.None;
        }
    }
}
