using Corvel.Configurations.Analytics;

namespace Corvel.Analytics.Configurations;

/// <summary>Configurations tell here which source they were read from.</summary>
public sealed class ConfigurationsUserProperties : IUserProperties
{
    public string this[string name]
    {
        set => CorvelTelemetry.SetUserProperty(name, value);
    }
}
