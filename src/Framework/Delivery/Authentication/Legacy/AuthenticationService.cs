namespace Corvel.Authentication.Legacy.Services;

/// <summary>An older way to know the makers' devices: by name, marker file or network.</summary>
public sealed class AuthenticationService : IAuthenticationService, IDisposable
{
    bool _isInternalDevice;

    public AuthenticationService()
    {
        Device.FileRequestComplete += OnFileRequestComplete;
        _isInternalDevice = Device.IsInternal;
    }

    public event Action<IAuthenticationService>? Updated;
    public bool IsAuthenticated => _isInternalDevice || Device.IsInternal;

    public void Refresh() => Device.UpdateStatus();

    void OnFileRequestComplete()
    {
        if (Device.IsInternal == _isInternalDevice)
            return;
        _isInternalDevice = !_isInternalDevice;
        Updated?.Invoke(this);
    }

    public void Dispose() => Device.FileRequestComplete -= OnFileRequestComplete;
}
