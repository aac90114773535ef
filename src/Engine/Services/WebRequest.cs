using System.Buffers;

namespace Corvel.Engine;

/// <summary>One request on its way. Its completion comes once, on the main thread, never inside the call.</summary>
public sealed class WebRequest : Operation
{
    const int PieceLength = 65536;
    const string Aborted = "Request aborted";

    readonly CancellationTokenSource stop = new();
    bool isTakenUp; // by the thread that runs it, or by the abort that came first
    bool isAborted;
    int code;
    string? reason;
    byte[] bytes = [];
    Exception? fault;

    public required string Address { get; init; }
    public required string Method { get; init; }
    public Dictionary<string, string> Headers { get; init; } = [];
    public byte[]? Body { get; init; }

    /// <summary>Takes the body in place of `Bytes`. Only a few such transfers run at once; the others wait for their turn.</summary>
    public IWebReceiver? Receiver { get; init; }
    public WebLimits Limits { get; init; } = WebLimits.None;

    /// <summary>A further check of the server's certificate: it can refuse what the standard one accepts, not the reverse.</summary>
    public Func<System.Security.Cryptography.X509Certificates.X509Certificate2, bool>? CheckCertificate { get; init; }

    public WebState State { get; private set; }

    /// <summary>The code of the answer; -1 until finished, 0 without an answer.</summary>
    public int ResponseCode { get; private set; } = -1;
    public Dictionary<string, string> ResponseHeaders { get; } = new(StringComparer.OrdinalIgnoreCase);
    public byte[] Bytes { get; private set; } = [];
    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);
    public long ReceivedBytes { get; private set; }
    public override float Progress { get; set; }

    /// <summary>False while it waits for its turn.</summary>
    public bool HasBegun { get; private set; }

    public void Abort()
    {
        isAborted = true;
        stop.Cancel();
        if (TakeUp())
            End(WebState.ConnectionError, Aborted);
    }

    internal async Task Run(HttpClient client)
    {
        if (!TakeUp())
            return;
        await Fetch(client).ConfigureAwait(false);
        Conclude();
    }

    /// <summary>For whoever runs it. False when an abort came first.</summary>
    internal bool TakeUp() => !Interlocked.Exchange(ref isTakenUp, true);

    /// <summary>Up to the last byte of the answer. `Conclude` must follow.</summary>
    internal async Task Fetch(HttpClient client)
    {
        try
        {
            if (Receiver?.Prepare(Headers) == false)
                throw new TransferStoppedException("The transfer was taken back.");
            HasBegun = true;
            using var message = CreateMessage();
            BeginSilence();
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop.Token).ConfigureAwait(false);
            code = (int)answer.StatusCode;
            reason = answer.ReasonPhrase;
            foreach (var header in answer.Headers.Concat(answer.Content.Headers))
                ResponseHeaders[header.Key] = string.Join(", ", header.Value);
            bytes = await Read(answer).ConfigureAwait(false);
        }
        catch (Exception e)
        {
            fault = e;
        }
    }

    /// <summary>The receiver puts the body where it belongs, and the end is told.</summary>
    internal void Conclude()
    {
        try
        {
            if (fault is null)
                Receiver?.Complete();
        }
        catch (Exception e)
        {
            fault = e;
        }
        var (state, error) = fault switch
        {
            null when code >= 400 => (WebState.ProtocolError, $"HTTP/1.1 {code} {reason}"),
            null => (WebState.Success, null),
            TransferStoppedException => (WebState.ProcessingError, fault.Message),
            OperationCanceledException => (WebState.ConnectionError, isAborted ? Aborted : "Request timeout"),
            _ => (WebState.ConnectionError, fault.InnerException?.Message ?? fault.Message),
        };
        End(state, error);
    }

    void End(WebState state, string? error) =>
        MainThread.Post(() =>
        {
            State = state;
            ResponseCode = code;
            Bytes = bytes;
            if (error is null)
                Finish();
            else
                Fail(error);
        });

    void BeginSilence()
    {
        if (Limits.LongestSilence != Timeout.InfiniteTimeSpan) // spares a timer for each of thousands of files
            stop.CancelAfter(Limits.LongestSilence);
    }

    HttpRequestMessage CreateMessage()
    {
        if (!Uri.TryCreate(Address, UriKind.Absolute, out var uri))
            throw new HttpRequestException("No valid address.");
        var message = new HttpRequestMessage(new HttpMethod(Method), uri);
        if (Body is not null)
            message.Content = new ByteArrayContent(Body);
        foreach (var (name, value) in Headers)
            if (!message.Headers.TryAddWithoutValidation(name, value))
                (message.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);
        return message;
    }

    /// <summary>The body, or nothing when a receiver took it.</summary>
    async Task<byte[]> Read(HttpResponseMessage answer)
    {
        long length = answer.Content.Headers.ContentLength ?? -1;
        if (length > Limits.LargestBody)
            throw new TransferStoppedException("The body is too large.");
        if (Receiver?.Begin((int)answer.StatusCode, length, ResponseHeaders) == false)
            throw new TransferStoppedException("The transfer was refused.");
        using var body = await answer.Content.ReadAsStreamAsync(stop.Token).ConfigureAwait(false);
        using var all = Receiver is null ? new MemoryStream() : null;
        byte[] piece = ArrayPool<byte>.Shared.Rent(PieceLength);
        try
        {
            while (true)
            {
                BeginSilence();
                int count = await body.ReadAsync(piece, stop.Token).ConfigureAwait(false);
                if (count == 0)
                    break;
                ReceivedBytes += count;
                Progress = length > 0 ? ReceivedBytes / (float)length : 0;
                if (ReceivedBytes > Limits.LargestBody)
                    throw new TransferStoppedException("The body is too large.");
                all?.Write(piece, 0, count);
                if (Receiver?.Take(piece, count) == false)
                    throw new TransferStoppedException("The transfer was stopped.");
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(piece);
        }
        return all?.ToArray() ?? [];
    }

    sealed class TransferStoppedException(string message) : Exception(message);
}
