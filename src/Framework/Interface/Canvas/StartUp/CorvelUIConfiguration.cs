/*
 * Turns the ButtonEffects table of a JSON file into one ButtonEffectsSettings per button ID.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.UI;

public class CorvelUIConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string ButtonEffects = "ButtonEffects";
    }

    public static class Defaults
    {
        public static readonly Dictionary<string, ButtonEffectsSettings?> ButtonEffects = [];
    }

    public override string Key => "CorvelUI";
    public Dictionary<string, ButtonEffectsSettings?> ButtonEffectsSettings { get; } = Defaults.ButtonEffects;

    protected override void LoadFromJsonFile(JsonFile? jsonFile)
    {
        // Without a file or without the key, the entries loaded before stay.
        if (jsonFile == null || !jsonFile.Values.ContainsKey(Keys.ButtonEffects))
            return;
        // From here on the file replaces what was there: a value that is no table leaves the
        // dictionary empty. Empty IDs are skipped, and an ID whose value is no table is kept with
        // null.
        ButtonEffectsSettings.Clear();
        foreach (DictionaryEntry entry in jsonFile.Values[Keys.ButtonEffects] as Hashtable ?? [])
            if (entry.Key is string { Length: > 0 } id)
                ButtonEffectsSettings[id] = entry.Value is Hashtable content ? new(content) : null;
    }
}
