using Corvel.Initialization;

namespace Corvel.Configurations;

public class ConfigurationsSettings : ModuleSettings
{
    [Authored]
    string _brandName = "";

    [Authored]
    string _appName = "";

    [Authored]
    bool _isOffline;

    [Authored]
    string _publicKey = "";

    public string BrandName => _brandName;
    public string AppName => _appName;
    public bool IsOffline => _isOffline;

    /// <summary>Checks the server's signatures; XML with modulus and exponent.</summary>
    public string PublicKey => _publicKey;
    public bool HasAppKeys => _brandName.Length > 0 && _appName.Length > 0;
}
