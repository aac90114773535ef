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

/// <summary>Brings up the configuration server's client and the general configuration.</summary>
public class ConfigurationsInitializer : ModuleInitializer<ConfigurationsSettings>
{
    public override bool IsModuleInitialized => !DataServerClient.IsInstanceNull && !ConfigurationManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        if (Settings is not { HasAppKeys: true } settings)
        {
            Log.Error("No app keys found. Ensure the ConfigurationsSettings exists and contains app keys for the current platform.");
            Fail();
            return;
        }
        DataServerClient.IsOffline = settings.IsOffline;
        DataServerClient.Instance.Initialize(settings, DataServerCallbackMode.Single);
        ConfigurationManager.Instance.Initialize();
        Succeed();
    }
}
