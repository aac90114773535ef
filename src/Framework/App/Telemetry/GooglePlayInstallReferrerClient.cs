/*
 * Fetches the install referrer from the shop's service once and keeps its JSON in Preferences, so
 * later runs answer from there. RequestDetails either raises DetailsReceived at once from known
 * details or connects. The service then calls back one of the On methods; on success
 * OnServiceConnected runs RefreshReferrerDetails, which saves, parses and announces the answer,
 * and then Disconnect.
 */
using System.Text.Json;

namespace Corvel.Analytics.GooglePlay;

public sealed class GooglePlayInstallReferrerClient
{
    const string ReferrerDetailsKey = "GooglePlayInstallReferrerClientReferrerDetailsJson";
    const string Response = "InstallReferrerClient.InstallReferrerResponse.";
    readonly IInstallReferrerService _service;
    Action? _connected;
    bool _isConnecting;

    public GooglePlayInstallReferrerClient(IInstallReferrerService? service = null)
    {
        _service = service ?? new NoInstallReferrerService();
        Details = Read(ReferrerDetailsJson);
    }

    public event Action<GooglePlayInstallReferrerDetails>? DetailsReceived;
    public GooglePlayInstallReferrerDetails? Details { get; set; }
    public bool IsConnected => _service.IsConnected;
    public static string ReferrerDetailsJson
    {
        get => Preferences.GetText(ReferrerDetailsKey);
        // The write is posted, so a read straight afterwards may still give the old text.
        // RefreshReferrerDetails parses its own json for that reason.
        set => MainThread.Post(() => Preferences.Set(ReferrerDetailsKey, value));
    }

    static GooglePlayInstallReferrerDetails? Read(string? json)
    {
        if (string.IsNullOrEmpty(json))
            return null;
        try
        {
            return JsonSerializer.Deserialize<GooglePlayInstallReferrerDetails>(json);
        }
        catch (JsonException)
        {
            // Damaged JSON counts as no details, so RequestDetails asks the service again.
            return null;
        }
    }

    public void RequestDetails()
    {
        if (Details is { } known)
        {
            OnDetailsReceived(known);
            return;
        }
        if (IsConnected)
            return;
        // Assigned, not added, so repeated requests don't pile up callbacks. The refresh must
        // stand before Disconnect because the JSON can only be read while connected. Both must be
        // in place before Connect, which may be answered before it returns.
        _connected = RefreshReferrerDetails;
        _connected += Disconnect;
        Connect();
    }

    public void Connect()
    {
        if (_isConnecting)
            return;
        // Set before the call, since NoInstallReferrerService answers inside Connect. Set
        // afterwards, the flag would stay true and block each later attempt.
        _isConnecting = true;
        _service.Connect(this);
    }

    public void Disconnect()
    {
        if (!_isConnecting && !IsConnected)
            return;
        _isConnecting = false;
        _service.Disconnect();
    }

    public string? GetReferrerDetailsJson() => IsConnected ? _service.GetReferrerDetailsJson() : null;

    public void RefreshReferrerDetails()
    {
        if (GetReferrerDetailsJson() is not { Length: > 0 } json)
            return;
        ReferrerDetailsJson = json;
        if ((Details = Read(json)) is { } details)
            MainThread.Post(() => OnDetailsReceived(details)); // the service answers on any thread
    }

    public void OnDetailsReceived(GooglePlayInstallReferrerDetails details)
    {
        ArgumentNullException.ThrowIfNull(details);
        DetailsReceived?.Invoke(details);
    }

    public void OnServiceConnected()
    {
        _isConnecting = false;
        Log.Info(Response + "OK");
        _connected?.Invoke();
    }

    public void OnDeveloperError()
    {
        _isConnecting = false;
        Log.Error(Response + "DEVELOPER_ERROR");
    }

    public void OnFeatureUnsupported()
    {
        _isConnecting = false;
        Log.Info(Response + "FEATURE_NOT_SUPPORTED");
    }

    public void OnServiceDisconnected()
    {
        _isConnecting = false;
        Log.Info(Response + "SERVICE_DISCONNECTED");
    }

    public void OnServiceUnavailable()
    {
        _isConnecting = false;
        Log.Warning(Response + "SERVICE_UNAVAILABLE");
    }
}
