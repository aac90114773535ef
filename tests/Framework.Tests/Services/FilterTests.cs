using System.Collections;
using Corvel.Json;

namespace Corvel.Framework.Tests.Services;

public sealed class FilterTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("DateTimeFilter", """{"EndTime": "12/31/2199 23:59:59"}""", true)]
    [InlineData("DateTimeFilter", """{"StartTime": "12/31/2199 23:59:59"}""", false)]
    [InlineData("RegionFilter", """{"Countries": ["*"]}""", true)]
    [InlineData("RegionFilter", """{"Countries": ["CA"]}""", false)]
    [InlineData("OSVersionFilter", """{"GreaterThanOrEqual": "1"}""", true)]
    [InlineData("OSVersionFilter", """{"GreaterThan": "1.0", "LessThan": "1.1"}""", false)]
    [InlineData("SaveManagerFilter", "{}", false)]
    public void Values_count_where_their_condition_holds(string kind, string condition, bool holds)
    {
        var sample = DataAsset.Create<ConfigurationTests.FirstSample>();
        var entry = condition.HashtableFromJson();
        entry["Overrides"] = new Hashtable { ["Value"] = 7 };
        var filter = new Hashtable { ["Content"] = new ArrayList { entry } };
        sample.LoadFromJsonString(
            new Hashtable
            {
                ["Value"] = 5,
                ["Filters"] = new Hashtable { [kind] = filter },
            }.ToJson()
        );
        Assert.Equal(holds ? 7 : 5, sample.Value);
    }
}
