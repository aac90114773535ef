namespace Corvel.Authentication.Android;

/// <summary>What the plug-in of an Android build offers under "com.corvel.analytics.AndroidAppSecurity".</summary>
public interface IAndroidAppSecurity
{
    string[]? GetInstalledPackageNames();
}

/// <summary>The makers' devices have an app that nobody else has.</summary>
public sealed class AndroidInternalAppAuthenticationService : IAuthenticationService
{
    public static IAndroidAppSecurity? PlugIn { get; set; }

    public event Action<IAuthenticationService>? Updated;
    public bool IsAuthenticated { get; private set; }

    /// <summary>Without a list of apps the answer stays as it was.</summary>
    public void Refresh()
    {
        if (GetInstalledPackages() is { } packages)
            IsAuthenticated = AuthenticationSettings.Current.AuthenticatorPackage is { Length: > 0 } wanted && packages.Contains(wanted);
        Updated?.Invoke(this);
    }

    public static string[]? GetInstalledPackages()
    {
        try
        {
            return PlugIn?.GetInstalledPackageNames();
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return null;
        }
    }
}
