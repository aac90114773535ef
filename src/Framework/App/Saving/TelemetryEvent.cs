/*
 * Carries one report from SaveManagerTelemetry to whoever reads its queue.
 */
namespace Corvel.Saving.Analytics;

public sealed class TelemetryEvent
{
    public string Name { get; set; } = "";
    public Dictionary<string, string> Parameters { get; set; } = [];
    public bool IsWhitelistIgnored { get; set; }
}
