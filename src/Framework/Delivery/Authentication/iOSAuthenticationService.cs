namespace Corvel.Authentication.iOS;

/// <summary>What the native part of an iOS build offers.</summary>
public interface INativeAuthenticator
{
    void SetRefreshStatusCallback(Action<bool> callback);
    void SetBundleIdentifier(string group);
    void RefreshStatus();
    void SetPrivateKey(byte[] bytes, int length);
}

/// <summary>Asks the native part. Builds for the makers' own organisation always count.</summary>
public sealed class iOSAuthenticationService : IAuthenticationService, IDisposable
{
    static Action<bool>? s_statusRefreshed;
    static INativeAuthenticator? s_native;

    public iOSAuthenticationService() => s_statusRefreshed += OnStatusRefreshed;

    public static INativeAuthenticator? Native
    {
        get => s_native;
        set
        {
            s_native = value;
            value?.SetRefreshStatusCallback(OnRefreshStatusCompleted);
            value?.SetBundleIdentifier(AuthenticationSettings.Current.BundleGroup);
        }
    }

    public event Action<IAuthenticationService>? Updated;
    public bool IsAuthenticated { get; private set; }
    public static bool IsEnterprise =>
        AuthenticationSettings.Current.EnterpriseOrganisation is { Length: > 0 } name && App.Identifier.Contains(name);

    public void Refresh()
    {
        if (s_native is null)
            s_statusRefreshed?.Invoke(IsAuthenticated);
        else
            s_native.RefreshStatus();
    }

    public void UpdatePrivateKey(byte[] bytes)
    {
        s_native?.SetPrivateKey(bytes, bytes.Length);
        Refresh();
    }

    public static void OnRefreshStatusCompleted(bool isAuthenticated) => s_statusRefreshed?.Invoke(isAuthenticated || IsEnterprise);

    public void OnStatusRefreshed(bool isAuthenticated)
    {
        isAuthenticated |= IsEnterprise;
        if (isAuthenticated == IsAuthenticated)
            return;
        IsAuthenticated = isAuthenticated;
        Updated?.Invoke(this);
    }

    public void Dispose() => s_statusRefreshed -= OnStatusRefreshed;
}
