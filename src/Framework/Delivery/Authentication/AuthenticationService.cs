namespace Corvel.Authentication.Services;

/// <summary>Where the game runs inside its editor the device is the makers' own; a plain desktop is not.</summary>
public sealed class AuthenticationService : IAuthenticationService
{
    public event Action<IAuthenticationService>? Updated;
    public bool IsAuthenticated { get; private set; }

    public void Refresh()
    {
        if (IsAuthenticated == App.IsEditor)
            return;
        IsAuthenticated = App.IsEditor;
        Updated?.Invoke(this);
    }
}
