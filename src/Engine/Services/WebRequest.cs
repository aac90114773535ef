using System.Buffers;

namespace Corvel.Engine;

/// <summary>One request on its way. Its completion comes once, on the main thread, never inside the call.</summary>
public sealed class WebRequest : Operation
{
    const int PieceLength = 65536;
    const string Aborted = "Request aborted";

    readonly CancellationTokenSource stop = new();
    bool isTakenUp; // by the thread that runs it, or by the abort that came first

    public required string Address { get; init; }
    public required string Method { get; init; }
    public Dictionary<string, string> Headers { get; init; } = [];
    public byte[]? Body { get; init; }

    /// <summary>Takes the body in place of `Bytes`. Only a few such transfers run at once; the others wait for their turn.</summary>
    public IWebReceiver? Receiver { get; init; }
    public WebLimits Limits { get; init; } = WebLimits.None;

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

    /// <summary>False while it waits for its turn.</summary>
    public bool HasBegun { get; private set; }

    public void Abort()
    {
        stop.Cancel();
        if (!Interlocked.Exchange(ref isTakenUp, true))
            End(WebState.ConnectionError, 0, [], Aborted);
    }

    internal async Task Run(HttpClient client)
    {
        if (Interlocked.Exchange(ref isTakenUp, true))
            return;
        var state = WebState.Success;
        string? error = null;
        int code = 0;
        byte[] bytes = [];
        try
        {
            if (Receiver?.Prepare(Headers) == false)
                throw new TransferStoppedException("The transfer was taken back.");
            HasBegun = true;
            using var message = CreateMessage();
            using var limit = CancellationTokenSource.CreateLinkedTokenSource(stop.Token);
            BeginSilence(limit);
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, limit.Token).ConfigureAwait(false);
            code = (int)answer.StatusCode;
            foreach (var header in answer.Headers.Concat(answer.Content.Headers))
                ResponseHeaders[header.Key] = string.Join(", ", header.Value);
            bytes = await Read(answer, limit).ConfigureAwait(false);
            if (code >= 400)
            {
                state = WebState.ProtocolError;
                error = $"HTTP/1.1 {code} {answer.ReasonPhrase}";
            }
        }
        catch (TransferStoppedException e)
        {
            state = WebState.ProcessingError;
            error = e.Message;
        }
        catch (OperationCanceledException)
        {
            state = WebState.ConnectionError;
            error = stop.IsCancellationRequested ? Aborted : "Request timeout";
        }
        catch (Exception e)
        {
            state = WebState.ConnectionError;
            error = e.InnerException?.Message ?? e.Message;
        }
        End(state, code, bytes, error);
    }

    void End(WebState state, int code, byte[] bytes, string? error) =>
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

    void BeginSilence(CancellationTokenSource limit)
    {
        if (Limits.LongestSilence != Timeout.InfiniteTimeSpan) // spares a timer for each of thousands of files
            limit.CancelAfter(Limits.LongestSilence);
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
    async Task<byte[]> Read(HttpResponseMessage answer, CancellationTokenSource limit)
    {
        long length = answer.Content.Headers.ContentLength ?? -1;
        if (length > Limits.LargestBody)
            throw new TransferStoppedException("The body is too large.");
        if (Receiver?.Begin((int)answer.StatusCode, length, ResponseHeaders) == false)
            throw new TransferStoppedException("The transfer was refused.");
        using var body = await answer.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
        using var all = Receiver is null ? new MemoryStream() : null;
        byte[] piece = ArrayPool<byte>.Shared.Rent(PieceLength);
        try
        {
            while (true)
            {
                BeginSilence(limit);
                int count = await body.ReadAsync(piece, limit.Token).ConfigureAwait(false);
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
        Receiver?.Complete();
        return all?.ToArray() ?? [];
    }

    sealed class TransferStoppedException(string message) : Exception(message);
}
