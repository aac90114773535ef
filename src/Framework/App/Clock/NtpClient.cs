/*
 * Shares one active NtpClientRequest between callers and gathers their callbacks until it ends. An
 * answer or a final timeout clears the request and both callback lists before the listeners run,
 * so a listener may ask again at once.
 */
namespace Corvel.Ntp;

/// <summary>Asks one time server; callers who come while it is asked share the answer.</summary>
public sealed class NtpClient
{
    public const int Port = 123;
    public const int AttemptCountMax = 5;
    Action<DateTime>? _responseReceived;
    Action? _timeoutElapsed;
    NtpClientRequest? _activeRequest;

    /// <summary>Empty in the shipped game: no question about the time leaves the computer.</summary>
    public string HostName { get; set; } = "";
    public int HostPort { get; set; } = Port;

    public void RequestInternetTime(Action<DateTime>? onResponse, Action? onTimeout, float timeout)
    {
        // Without a host nothing is sent, and the caller is told through the timeout callback.
        if (HostName.Length == 0)
        {
            if (onTimeout is not null)
                MainThread.Post(onTimeout);
            return;
        }
        Once.Add(ref _responseReceived, onResponse);
        Once.Add(ref _timeoutElapsed, onTimeout);
        // A caller who joins a request under way gets that request's timeout, not the one passed
        // here.
        if (_activeRequest is not null)
            return;
        _activeRequest = new(HostName, HostPort)
        {
            AttemptCountMax = AttemptCountMax,
            TimeoutDuration = timeout,
            ResponseReceived = OnRequestResponseReceived,
            TimeoutElapsed = OnRequestTimeoutElapsed,
        };
        _activeRequest.Send();
    }

    public void OnRequestResponseReceived(NtpClientRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        // Taken before ClearRequest empties the field, or nobody would be told.
        var listeners = _responseReceived;
        ClearRequest();
        listeners?.Invoke(request.Result);
    }

    public void OnRequestTimeoutElapsed(NtpClientRequest? request)
    {
        var listeners = _timeoutElapsed;
        ClearRequest();
        listeners?.Invoke();
    }

    public void ClearRequest()
    {
        _responseReceived = null;
        _timeoutElapsed = null;
        _activeRequest = null;
    }
}
