using Corvel.Backtrace;

namespace Corvel.Configurations.Debugging.Backtrace;

public sealed class CorvelConfigurationsDynamicAttributeProvider : ICorvelDynamicAttributeProvider
{
    public IDictionary<string, string> GetAttributes() =>
        new Dictionary<string, string>
        {
            ["corvel.configurations.data_country"] = DataServerClient.ClientCountryCode,
            ["corvel.configurations.data_region"] = DataServerClient.ClientRegionCode,
        };
}
