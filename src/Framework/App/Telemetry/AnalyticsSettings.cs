using Corvel.Initialization;

namespace Corvel.Analytics.Initialization;

public sealed class AnalyticsSettings : ModuleSettings
{
    [Authored]
    public bool IsSearchAdAttributionEnabled { get; private set; } = true;

    [Authored]
    string _telemetryConsolePath = "Prefabs/TelemetryConsole";
    public string TelemetryConsolePath => _telemetryConsolePath;
}
