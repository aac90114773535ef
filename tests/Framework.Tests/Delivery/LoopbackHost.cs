/*
 * Answers HTTP requests on a loopback socket from tables in memory, so that tests can meet good
 * answers and chosen faults. The constructor starts to listen and leaves the accept loop running;
 * each connection gets a task in `Serve`, which reads one request after another and passes it to
 * `Answer`, and that writes the head and lets `Send` write the body. Tests may change the tables
 * while those tasks read them, so the tables have to be concurrent. All waits share one token,
 * which `Dispose` cancels.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Corvel.Framework.Tests.Delivery;

/// <summary>A web server on this machine. It serves what stands in `Files`, well, or as badly as `Faults` tells.</summary>
public sealed class LoopbackHost : IDisposable
{
    /// <summary>
    /// A path has at most one fault at a time. `Answer` puts it into the head, the body or the
    /// timing.
    /// </summary>
    public enum Fault
    {
        Late,
        Silent,
        Half,
        Twice,
        TooShort,
        WithoutLength,
        OtherBytes,
        OtherRange,
        IgnoresRange,
    }

    /// <summary>A body, repeated until it has its length.</summary>
    public sealed record Body(byte[] Piece, long Length);

    /// <summary>
    /// Port 0 lets the system pick a free port, so several hosts can run side by side. The number
    /// is known only after `Start`.
    /// </summary>
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly CancellationTokenSource stop = new();

    public LoopbackHost()
    {
        listener.Start(512);
        Address = "127.0.0.1:" + ((IPEndPoint)listener.LocalEndpoint).Port;
        // Not awaited: the loop runs beside the test until the token is cancelled.
        _ = Accept();
    }

    public string Address { get; }
    public ConcurrentDictionary<string, Body> Files { get; } = [];
    public ConcurrentDictionary<string, Fault> Faults { get; } = [];
    public ConcurrentDictionary<string, int> Codes { get; } = [];
    public ConcurrentDictionary<string, string> Headers { get; } = [];

    /// <summary>Such as "GET /a.png bytes=3-".</summary>
    public ConcurrentQueue<string> Asked { get; } = [];
    public bool KeepsNoRecord { get; init; }

    public void Put(string path, string text) => Put(path, Encoding.UTF8.GetBytes(text));

    public void Put(string path, byte[] bytes) => Files[path] = new Body(bytes, bytes.Length);

    async Task Accept()
    {
        // Cancelling the token or disposing the listener ends the loop by an exception, which is
        // its normal end.
        try
        {
            while (true)
            {
                var client = await listener.AcceptTcpClientAsync(stop.Token);
                client.NoDelay = true;
                // Each client has its own task, so one that hangs in a silent answer doesn't keep
                // the next from being accepted.
                _ = Task.Run(() => Serve(client));
            }
        }
        catch (Exception e) when (e is OperationCanceledException or SocketException or ObjectDisposedException) { }
    }

    async Task Serve(TcpClient client)
    {
        using var connection = client;
        var stream = client.GetStream();
        var reader = new StreamReader(stream, Encoding.ASCII);
        try
        {
            // A connection is used for many requests. The loop ends when the client closes it,
            // which gives null, or sends an empty line instead of a request.
            while (await reader.ReadLineAsync(stop.Token) is { Length: > 0 } request)
            {
                string cookie = "";
                long from = 0;
                string range = "";
                while (await reader.ReadLineAsync(stop.Token) is { Length: > 0 } header)
                {
                    if (header.StartsWith("Range: "))
                    {
                        range = " " + header[7..];
                        // Only an open range is understood: "Range: bytes=3-" leaves "3-" and then
                        // 3.
                        from = long.Parse(header["Range: bytes=".Length..].TrimEnd('-'));
                    }
                    if (header.StartsWith("Cookie: "))
                        cookie = " " + header;
                }
                string[] words = request.Split(' ');
                // The tables are asked without a leading slash and with escapes undone: "/a%20b"
                // looks for "a b".
                string path = Uri.UnescapeDataString(words[1].TrimStart('/'));
                // Noted before the answer, so a request counts even if its answer fails or never
                // comes. The cookie stands last in the line.
                if (!KeepsNoRecord)
                    Asked.Enqueue($"{words[0]} {path}{range}{cookie}");
                if (!await Answer(stream, words[0] == "HEAD", path, from, range.Length > 0))
                    return;
            }
        }
        catch (Exception e) when (e is IOException or OperationCanceledException or SocketException) { }
    }

    /// <summary>False when the connection is to be closed.</summary>
    async Task<bool> Answer(NetworkStream stream, bool isHead, string path, long from, bool isRange)
    {
        Fault? fault = Faults.TryGetValue(path, out var known) ? known : null;
        // A HEAD is still answered; only the request for the body hangs, until the host is
        // disposed.
        if (fault == Fault.Silent && !isHead)
            await Task.Delay(Timeout.Infinite, stop.Token);
        if (fault == Fault.Late)
            await Task.Delay(300, stop.Token);
        bool isThere = Files.TryGetValue(path, out var body);
        // A missing file has a body too, the 18 bytes of a small page. A client that stores bodies
        // without a look at the code would keep this page as the file.
        body ??= new Body("<html>Sorry</html>"u8.ToArray(), 18);
        int code =
            Codes.TryGetValue(path, out int set) ? set
            : isThere ? 200
            : 404;
        // With a body of 10 bytes, a range from 3 gives 206 and 7 bytes, and a range from 10 gives
        // 416. Any other code starts at the beginning.
        if (code != 200 || !isRange || fault == Fault.IgnoresRange)
            from = 0;
        else if (from >= body.Length)
            code = 416;
        else
            code = 206;
        // Starting at the end makes the length zero, so a 416 carries no bytes.
        if (code == 416)
            from = body.Length;
        long length = body.Length - from;
        var head = new StringBuilder($"HTTP/1.1 {code} {(HttpStatusCode)code}\r\nServer: Loopback\r\n");
        if (fault != Fault.WithoutLength)
            head.Append($"Content-Length: {(fault == Fault.TooShort ? length + 10 : length)}\r\n");
        // With `OtherRange` only the head is wrong: it says the bytes start at 0, while they still
        // start at `from`.
        if (code == 206)
            head.Append($"Content-Range: bytes {(fault == Fault.OtherRange ? 0 : from)}-{body.Length - 1}/{body.Length}\r\n");
        if (Headers.TryGetValue(path, out string? more))
            head.Append(more + "\r\n");
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head.Append("\r\n").ToString()), stop.Token);
        // The head keeps its length, but no body may follow, or its bytes would be taken for the
        // next answer.
        if (isHead || code == 304)
            return true;
        // The full length has already been promised in the head, so the client sees the body break
        // off.
        if (fault == Fault.Half)
            length /= 2;
        // Flipping the lowest bit keeps the length and changes the digest. The copy leaves the
        // entry in `Files` as it was.
        if (fault == Fault.OtherBytes)
            body = body with { Piece = [.. body.Piece.Select(b => (byte)(b ^ 1))] };
        await Send(stream, body, from, length);
        if (fault == Fault.Twice)
            await Send(stream, body, from, length);
        // After half a body, a length that is too high or no length at all, only the closed
        // connection tells the client that nothing more comes.
        return fault is null or Fault.Late or Fault.Twice or Fault.OtherBytes or Fault.OtherRange or Fault.IgnoresRange;
    }

    /// <summary>
    /// Writes `length` bytes of the endlessly repeated piece, starting at `from`. With a piece of
    /// 4, from 5 and length 6, it writes 3 bytes from index 1, then 3 from index 0. An empty body
    /// never enters the loop, so there is no division by zero.
    /// </summary>
    async Task Send(NetworkStream stream, Body body, long from, long length)
    {
        while (length > 0)
        {
            int at = (int)(from % body.Piece.Length);
            int count = (int)Math.Min(length, body.Piece.Length - at);
            await stream.WriteAsync(body.Piece.AsMemory(at, count), stop.Token);
            from += count;
            length -= count;
        }
    }

    public void Dispose()
    {
        stop.Cancel();
        listener.Dispose();
    }
}
