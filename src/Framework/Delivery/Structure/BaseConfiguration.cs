using System.Collections;
using Corvel.Configurations.Filtering;

namespace Corvel.Downloads.Dlc;

/// <summary>Texts by key that the host can change without a new game.</summary>
public abstract class BaseConfiguration : FilterableConfiguration, IEnumerable<string>
{
    protected readonly Dictionary<string, string> ConfigurationContent = [];

    /// <summary>Empty for a missing key.</summary>
    public string this[string path] => ConfigurationContent.GetValueOrDefault(path, "");

    public bool ContainsKey(string key) => ConfigurationContent.ContainsKey(key);

    public IEnumerator<string> GetEnumerator() => ConfigurationContent.Keys.Order(StringComparer.Ordinal).ToList().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
