/*
 * Fills the inherited table from the top level of a JSON document, passing over values that are
 * empty or no strings.
 */
using Corvel.Json;

namespace Corvel.Downloads.Dlc;

/// <summary>Where content lies, by path key.</summary>
public sealed class PathsConfiguration : BaseConfiguration
{
    public override string Key => "DLCPaths";

    protected override void LoadFromJsonFile(JsonFile? document)
    {
        // Leaving before the clear keeps the former entries.
        if (document == null)
            return;
        ConfigurationContent.Clear();
        foreach (string key in document.GetAllKeys())
            if (document.Values[key] is string { Length: > 0 } path)
                ConfigurationContent[key] = path;
    }
}
