/*
 * Flattens nested JSON tables into dotted keys, each holding the path key that FileManager then
 * looks up in the paths.
 */
using System.Collections;
using Corvel.Json;

namespace Corvel.Downloads.Dlc;

/// <summary>What the game asks for, by dotted key, and the path key of each.</summary>
public sealed class StructureConfiguration : BaseConfiguration
{
    public override string Key => "DLCStructure";

    protected override void LoadFromJsonFile(JsonFile? document)
    {
        if (document == null)
            return;
        ConfigurationContent.Clear();
        // A string at the top level is passed over, as only tables are entered.
        foreach (DictionaryEntry member in document.Values)
            if (member.Value is Hashtable inner)
                ProcessHashtable((string)member.Key, inner);
    }

    void ProcessHashtable(string prefix, Hashtable table)
    {
        foreach (DictionaryEntry member in table)
        {
            // Prefix "A" and member "B" give "A.B"; a table below it goes on with that as its
            // prefix.
            string key = $"{prefix}.{member.Key}";
            if (member.Value is Hashtable inner)
                ProcessHashtable(key, inner);
            else if (member.Value is string pathKey)
                ConfigurationContent[key] = pathKey;
        }
    }
}
