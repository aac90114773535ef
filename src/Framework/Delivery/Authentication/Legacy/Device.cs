namespace Corvel.Authentication.Legacy;

/// <summary>The device that the game runs on, and whether it has reached the makers' own network.</summary>
public static class Device
{
    static bool s_isConnectedToInternalNetwork;
    static NetworkFileRequest? s_fileRequest;

    public static event Action? FileRequestComplete;

    public static IDevice? Current { get; set; } = new AndroidDevice();

    public static bool IsInternal
    {
        get => GetIsInternal();
        set => Current?.IsInternal = value;
    }

    public static bool GetIsInternal() =>
        Current is { } device && (device.IsInternal || device.UseNetworkValidation && s_isConnectedToInternalNetwork);

    /// <summary>Asks the network until it has said yes once, one question at a time.</summary>
    public static void UpdateStatus()
    {
        if (Current is not { } device)
            return;
        LogStatus();
        if (s_fileRequest is not null)
            return;
        if (s_isConnectedToInternalNetwork || !device.UseNetworkValidation)
        {
            FileRequestComplete?.Invoke();
            return;
        }
        s_fileRequest = new NetworkFileRequest();
        s_fileRequest.RequestComplete += OnNetworkFileRequestCompleted;
        s_fileRequest.Send();
    }

    public static void OnNetworkFileRequestCompleted(bool isFound)
    {
        LogStatus();
        s_fileRequest = null;
        s_isConnectedToInternalNetwork = isFound;
        FileRequestComplete?.Invoke();
    }

    public static void LogStatus() => Current?.Log($"Internal - Device: {Current.IsInternal}, Network: {s_isConnectedToInternalNetwork}");
}
