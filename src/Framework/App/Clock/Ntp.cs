using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.Ntp;

public enum NtpMode
{
    Reserved,
    SymmetricActive,
    SymmetricPassive,
    Client,
    Server,
    Broadcast,
    NtpControlMessage,
    ReservedForPrivateUse,
}

public enum NtpVersion
{
    Unspecified,
    V1,
    V2,
    V3,
    V4,
}

public enum LeapSecondIndicator
{
    NoWarning,
    PlusOneSecond,
    MinusOneSecond,
    Reserved,
}

/// <summary>A packet of the network time protocol (RFC 5905).</summary>
public readonly struct NtpDatagram
{
    public const int Length = 48;
    readonly byte[] _bytes;

    public NtpDatagram(NtpMode mode, NtpVersion version, LeapSecondIndicator leapIndicator)
    {
        _bytes = new byte[Length];
        LeapIndicator = leapIndicator;
        CurrentMode = mode;
        CurrentVersion = version;
    }

    public NtpDatagram(byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(bytes);
        if (bytes.Length != Length)
            throw new ArgumentException("A datagram has 48 bytes.", nameof(bytes));
        _bytes = bytes;
    }

    public byte[] Bytes => _bytes;
    public LeapSecondIndicator LeapIndicator
    {
        get => (LeapSecondIndicator)(_bytes[0] >> 6);
        init => _bytes[0] = (byte)((_bytes[0] & 0x3F) | ((int)value << 6));
    }
    public NtpVersion CurrentVersion
    {
        get => (NtpVersion)((_bytes[0] >> 3) & 7);
        init => _bytes[0] = (byte)((_bytes[0] & 0xC7) | (((int)value & 7) << 3));
    }
    public NtpMode CurrentMode
    {
        get => (NtpMode)(_bytes[0] & 7);
        init => _bytes[0] = (byte)((_bytes[0] & 0xF8) | ((int)value & 7));
    }
    public int Stratum
    {
        get => _bytes[1];
        init => _bytes[1] = (byte)value;
    }
    public int Poll
    {
        get => (sbyte)_bytes[2];
        init => _bytes[2] = (byte)value;
    }
    public int Precision
    {
        get => (sbyte)_bytes[3];
        init => _bytes[3] = (byte)value;
    }
    public uint RootDelay => BinaryPrimitives.ReadUInt32BigEndian(_bytes.AsSpan(4));
    public uint RootDispersion => BinaryPrimitives.ReadUInt32BigEndian(_bytes.AsSpan(8));
    public uint ReferenceID => BinaryPrimitives.ReadUInt32BigEndian(_bytes.AsSpan(12));
    public ulong ReferenceTimestamp => ToTimestamp(_bytes, 16);
    public ulong OriginTimestamp => ToTimestamp(_bytes, 24);
    public ulong ReceiveTimestamp => ToTimestamp(_bytes, 32);
    public ulong TransmitTimestamp => ToTimestamp(_bytes, 40);

    /// <summary>Milliseconds since 1900.</summary>
    public static ulong ToTimestamp(byte[] data, int offset)
    {
        ArgumentNullException.ThrowIfNull(data);
        if (offset < 0 || offset >= data.Length)
            throw new ArgumentOutOfRangeException(nameof(offset));
        return BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(offset)) * 1000UL
            + ((BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(offset + 4)) * 1000UL) >> 32);
    }
}

/// <summary>One question to a time server, asked up to `AttemptCountMax` times.</summary>
public sealed class NtpClientRequest
{
    readonly string _hostName;
    readonly int _port;
    readonly Timer _timer = new();
    IPAddress[]? _ipAddresses;
    Socket? _socket;
    int _attemptCount;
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
        Stop();
        _isRequestActive = true;
        UpdateRunner.CreateInstance();
        UpdateRunner.UpdateCallback += Update;
        _timer.Start(TimeoutDuration);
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
            ulong time = length == NtpDatagram.Length ? new NtpDatagram(buffer).TransmitTimestamp : 0;
            MainThread.Post(() => OnReceived(attempt, time));
        }
        catch (ObjectDisposedException) { } // the attempt was over
        catch (SocketException e) when (e.SocketErrorCode is SocketError.OperationAborted) { }
        catch (SocketException e) when (e.SocketErrorCode is SocketError.ConnectionRefused or SocketError.ConnectionReset)
        {
            MainThread.Post(() => OnReceived(attempt, 0));
        }
        catch (SocketException)
        {
            Log.Warning($"NtpClientRequest.{step}: Caught SocketException. Cannot connect to server.");
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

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

    void OnTimeoutElapsed()
    {
        CloseSocket();
        if (++_attemptCount < AttemptCountMax)
        {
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
        Stop();
        ResponseReceived = null;
        TimeoutElapsed = null;
        outcome?.Invoke(this);
    }
}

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
        if (HostName.Length == 0)
            return;
        _responseReceived -= onResponse;
        _responseReceived += onResponse;
        _timeoutElapsed -= onTimeout;
        _timeoutElapsed += onTimeout;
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
