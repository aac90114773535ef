using System.Collections;
using System.Globalization;
using System.Net;
using Corvel.Json;
using Corvel.Localization.Locales;

namespace Corvel.Localization.IO;

/// <summary>Flat tables of key and text.</summary>
public sealed class JsonContentProvider : IContentProvider
{
    public Dictionary<string, string> GetStrings(Locale locale, string? fileName)
    {
        Dictionary<string, string> all = [];
        foreach (
            var text in Engine.Assets.AllAt<TextAsset>(
                string.Create(CultureInfo.InvariantCulture, $"Configs/Localization/{locale.ID}/{fileName}")
            )
        )
        foreach (DictionaryEntry e in text.Text.HashtableFromJson())
            if (e is { Key: string key, Value: string value })
                all[key] = WebUtility.HtmlDecode(value);
        return all;
    }
}
