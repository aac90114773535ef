namespace Corvel.Engine;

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
