using Corvel.Analytics.Configurations;
using Corvel.Configurations;
using Corvel.Initialization;

namespace Corvel.Analytics.Initialization;

public sealed class AnalyticsInitializer : ModuleInitializer<AnalyticsSettings>
{
    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        DynamicConfiguration.UserProperties = new ConfigurationsUserProperties();
        if (CorvelTelemetry.IsConsoleEnabled && Settings is { } settings)
            Debugging.TelemetryConsole.Load(settings.TelemetryConsolePath);
        CorvelTelemetry.Initialize();
        Succeed();
    }
}
