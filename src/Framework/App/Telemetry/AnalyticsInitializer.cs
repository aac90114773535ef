namespace Corvel.Analytics.Initialization;

using Corvel.Analytics.Configurations;
using Corvel.Configurations;
using Corvel.Initialization;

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
