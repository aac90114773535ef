/*
 * Asks over UDP and reports one outcome, an answer or a timeout, through its callbacks. Send hooks
 * Update to the runner, starts the timer and launches Ask, which posts what the network brings
 * back to the main thread. Update drives the timer and ends the request once a flag is set. A
 * failed attempt leads to another Send until the attempts run out.
 */
using System.Net;
using System.Net.Sockets;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.Ntp;

/// <summary>One question to a time server, asked up to `AttemptCountMax` times.</summary>
public sealed class NtpClientRequest
{
    readonly string _hostName;
    readonly int _port;
    readonly Timer _timer = new();
    IPAddress[]? _ipAddresses;
    Socket? _socket;
    /// <summary>
    /// Counts failed attempts and also picks the address: with two addresses the tries use 0, 1, 0,
    /// 1 and so on. Stop leaves it alone, or the retries would not end.
    /// </summary>
    int _attemptCount;
    /// <summary>
    /// Number of the latest attempt. It only grows, so work posted by an earlier attempt can be
    /// told apart and dropped.
    /// </summary>
    int _attempt;
    bool _isRequestActive;
    bool _didReceiveResponse;
    bool _didTimeoutOccur;
    DateTime _result;

    public NtpClientRequest(string hostName, int port)
    {
        _hostName = hostName;
        _port = port;
        _timer.OnDone = OnTimeoutElapsed;
    }

    public int AttemptCountMax { get; set; }
    public float TimeoutDuration { get; set; }
    public Action<NtpClientRequest>? ResponseReceived { get; set; }
    public Action<NtpClientRequest>? TimeoutElapsed { get; set; }
    public DateTime Result => _result;

    public void Send()
    {
        if (_isRequestActive)
            return;
        // Clears the flags and socket of the last attempt and unhooks Update, so that the
        // subscription below stays the only one.
        Stop();
        _isRequestActive = true;
        UpdateRunner.CreateInstance();
        UpdateRunner.UpdateCallback += Update;
        _timer.Start(TimeoutDuration);
        // Not awaited: Ask catches its own exceptions and hands over its results by posting.
        _ = Ask(++_attempt);
    }

    public void Stop()
    {
        UpdateRunner.UpdateCallback -= Update;
        _didReceiveResponse = false;
        _isRequestActive = false;
        _didTimeoutOccur = false;
        _timer.Stop();
        CloseSocket();
    }

    void CloseSocket()
    {
        _socket?.Dispose();
        _socket = null;
    }

    /// <summary>The network's answers come on other threads; what they bring is taken over on the main one, and only by the attempt that asked.</summary>
    async Task Ask(int attempt)
    {
        string step = "GetHostEntryAsync";
        try
        {
            // The addresses are looked up once and kept for later attempts.
            if (_ipAddresses is null)
            {
                var found = await Dns.GetHostAddressesAsync(_hostName).ConfigureAwait(false);
                step = "OnHostEntryReceived";
                if (found.Length == 0)
                    throw new SocketException((int)SocketError.HostNotFound);
                _ipAddresses = found;
                Progress(attempt);
            }
            step = "SendRequest";
            var address = _ipAddresses[_attemptCount % _ipAddresses.Length];
            var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            int wait = (int)(TimeoutDuration / 2) * 1000;
            socket.ReceiveTimeout = wait;
            socket.SendTimeout = wait;
            // The field is set on the main thread only. If the attempt has ended meanwhile,
            // nothing else would dispose of this socket, so it happens here.
            MainThread.Post(() =>
            {
                if (attempt == _attempt && _isRequestActive)
                    _socket = socket;
                else
                    socket.Dispose();
            });
            await socket.ConnectAsync(address, _port).ConfigureAwait(false);
            var buffer = new NtpDatagram(NtpMode.Client, NtpVersion.V4, LeapSecondIndicator.NoWarning).Bytes;
            for (int i = 0; i < 2; i++) // datagrams get lost
            {
                await socket.SendAsync(buffer).ConfigureAwait(false);
                Progress(attempt);
            }
            int length = await socket.ReceiveAsync(buffer).ConfigureAwait(false);
            // An answer of another length becomes 0, which OnReceived treats as a failed attempt.
            ulong time = length == NtpDatagram.Length ? new NtpDatagram(buffer).TransmitTimestamp : 0;
            MainThread.Post(() => OnReceived(attempt, time));
        }
        catch (ObjectDisposedException) { } // the attempt was over
        catch (SocketException e) when (e.SocketErrorCode is SocketError.OperationAborted) { }
        catch (SocketException e) when (e.SocketErrorCode is SocketError.ConnectionRefused or SocketError.ConnectionReset)
        {
            // A refusal fails the attempt now instead of waiting for the timer.
            MainThread.Post(() => OnReceived(attempt, 0));
        }
        catch (SocketException)
        {
            // Nothing is posted here: the timer still runs and brings on the next attempt.
            Log.Warning($"NtpClientRequest.{step}: Caught SocketException. Cannot connect to server.");
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    /// <summary>
    /// Restarts the timer while the attempt is current, so the timeout counts from the last
    /// finished step and not from the start.
    /// </summary>
    void Progress(int attempt) =>
        MainThread.Post(() =>
        {
            if (attempt == _attempt && _isRequestActive)
                _timer.Start(TimeoutDuration);
        });

    void OnReceived(int attempt, ulong milliseconds)
    {
        if (attempt != _attempt || !_isRequestActive)
            return;
        if (milliseconds == 0)
        {
            OnTimeoutElapsed();
            return;
        }
        _result = new DateTime(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc).AddMilliseconds(milliseconds);
        _didReceiveResponse = true;
    }

    /// <summary>
    /// Reached from the timer and from a failed answer. With a maximum of 5, the first four calls
    /// send again and the fifth sets the flag that Update turns into the timeout callback.
    /// </summary>
    void OnTimeoutElapsed()
    {
        CloseSocket();
        if (++_attemptCount < AttemptCountMax)
        {
            // Send would return at once if this were still true.
            _isRequestActive = false;
            Send();
        }
        else
            _didTimeoutOccur = true;
    }

    public void Update()
    {
        _timer.Update();
        if (_didReceiveResponse)
            Finish(ResponseReceived);
        else if (_didTimeoutOccur)
            Finish(TimeoutElapsed);
    }

    void Finish(Action<NtpClientRequest>? outcome)
    {
        // The callback came in as an argument, so it survives the clearing. Ending the request
        // first means that it is already stopped when the callback runs.
        Stop();
        ResponseReceived = null;
        TimeoutElapsed = null;
        outcome?.Invoke(this);
    }
}
