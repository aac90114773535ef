/*
 * Keeps one text per locale and serves the one for the current language. LoadFromJsonFile fills
 * _content, and GetLocalizedContent asks the localization service on each read, so a change of
 * language needs no reload.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Json;
using Corvel.Localization.Services;

namespace Corvel.Settings.Configurations;

/// <summary>A long text, whole in each language.</summary>
public abstract class LocalizedTextFileConfiguration : FilterableConfiguration
{
    const string Tag = "LocalizedTextFileConfiguration";
    const string FallbackLanguage = "en";
    const string ContentField = "Content";

    readonly Dictionary<string, string> _content = [];

    public abstract string TitleLocalizationKey { get; }
    public string Title => CoreServices.Get<ILocalizationService>()?.GetText(TitleLocalizationKey) ?? "";
    public string Text => GetLocalizedContent();

    protected override void LoadFromJsonFile(JsonFile? document)
    {
        if (document == null)
            return;
        // The texts are replaced as a whole, so a locale missing from the new document is gone.
        _content.Clear();
        // The lines "A" and "B" become one text with a line break after each; an element that is
        // not a string adds only the break.
        foreach (DictionaryEntry entry in document.Values)
            if (entry is { Key: string locale, Value: Hashtable table })
                _content[locale] = string.Concat(
                    (table[ContentField] as ArrayList ?? []).Cast<object?>().Select(line => (line as string) + "\n")
                );
    }

    public string GetLocalizedContent()
    {
        string? id = CoreServices.Get<ILocalizationService>()?.Locale?.ID;
        // With "fr" selected but not loaded, the reader gets the "en" text and a warning is
        // logged.
        if (id is null || !_content.ContainsKey(id))
        {
            Zizorada.LogWarning(Tag, $"No localized content found for \"{id}\"; defaulting to \"{FallbackLanguage}\".");
            id = FallbackLanguage;
        }
        if (_content.TryGetValue(id, out string? text))
            return text;
        // Reached when the fallback has no text either; callers get an empty string, not null.
        Zizorada.LogError(Tag, "No content found for " + id);
        return "";
    }
}
