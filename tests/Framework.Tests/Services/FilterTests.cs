/*
 * Checks that configuration filters replace a value only while their condition holds. Read builds
 * a sample whose own Value is 5 and gives it one filter entry with an override, so the number that
 * comes out tells whether the filter applied. The filter that looks at saved values can change its
 * answer later, and UpdateFilterStatuses is what carries that change into samples already loaded.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Json;
using Corvel.Saving;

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
        var sample = Read<ConfigurationTests.FirstSample>(kind, condition, 7);
        Assert.Equal(holds ? 7 : 5, sample.Value);
    }

    /// <summary>
    /// Puts the override inside the condition's own entry, beside its keys, and loads everything as
    /// one JSON text: {"Value": 5, "Filters": {kind: {"Content": [entry]}}}.
    /// </summary>
    static T Read<T>(string kind, string condition, int value)
        where T : ConfigurationTests.Sample
    {
        var sample = DataAsset.Create<T>();
        var entry = condition.HashtableFromJson();
        entry["Overrides"] = new Hashtable { ["Value"] = value };
        var filter = new Hashtable { ["Content"] = new ArrayList { entry } };
        sample.LoadFromJsonString(
            new Hashtable
            {
                ["Value"] = 5,
                ["Filters"] = new Hashtable { [kind] = filter },
            }.ToJson()
        );
        return sample;
    }

    [Fact]
    public void What_cannot_be_read_keeps_its_values_and_no_other_from_new_ones()
    {
        host.Expect("unlucky");
        const string Condition = """{"AnyKeyValuePairs": [{"Key": "k", "ExpectedValue": 1}]}""";
        var first = Read<ConfigurationTests.FirstSample>("SaveManagerFilter", Condition, 13);
        var second = Read<ConfigurationTests.SecondSample>("SaveManagerFilter", Condition, 7);
        // Both samples were loaded while "k" had no saved value, so the condition turns true only
        // here. The first sample refuses 13 and stays at 5. Its failure, announced to the host as
        // "unlucky", must not keep the second from taking 7.
        SaveManager.Instance.Save("k", 1);
        FilterStatusHandler.UpdateFilterStatuses();
        Assert.Equal((5, 7), (first.Value, second.Value));
    }
}
