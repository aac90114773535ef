using Corvel.Initialization;

namespace Corvel.Configurations;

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
        Reach.IsOfflineBuild = settings.IsOffline;
        DataServerClient.Instance.Initialize(settings, DataServerCallbackMode.Single);
        ConfigurationManager.Instance.Initialize();
        Succeed();
    }
}
