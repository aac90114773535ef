using Corvel.Initialization;

namespace Corvel.Authentication;

/// <summary>How the makers' own devices are known. What is missing recognises none.</summary>
public sealed class AuthenticationSettings : ModuleSettings
{
    [Authored]
    string _authenticatorPackage = "";

    [Authored]
    string _enterpriseOrganisation = "";

    [Authored]
    string _bundleGroup = "";

    [Authored]
    string _payload = "";

    [Authored]
    string _publicKey = "";

    [Authored]
    string _localHost = "";

    [Authored]
    string _localHostKey = "";

    public static AuthenticationSettings Current =>
        FrameworkSettings.Instance?.Get<AuthenticationSettings>() ?? Create<AuthenticationSettings>();

    /// <summary>The app that only those devices have.</summary>
    public string AuthenticatorPackage => _authenticatorPackage;

    /// <summary>A part of the identifier of builds for them.</summary>
    public string EnterpriseOrganisation => _enterpriseOrganisation;
    public string BundleGroup => _bundleGroup;

    /// <summary>The text that a marker file signs.</summary>
    public string Payload => _payload;

    /// <summary>Checks marker files; XML with modulus and exponent.</summary>
    public string PublicKey => _publicKey;

    /// <summary>Reached only from the makers' own network.</summary>
    public string LocalHost => _localHost;

    /// <summary>The public key of its certificate, in hexadecimal digits.</summary>
    public string LocalHostKey => _localHostKey;
}
