/*
 * Selects an address by the ID of the current locale, asked anew at each GetKey call; without a
 * service or locale the key is empty.
 */
using Corvel.Localization.Services;

namespace Corvel.Localization;

/// <summary>An address for each language.</summary>
public class LocalizedUrl : Corvel.Configurations.Json.UrlMap
{
    public LocalizedUrl() { }

    public LocalizedUrl(System.Collections.Hashtable table)
        : base(table) { }

    public override string GetKey() => CoreServices.Get<ILocalizationService>()?.Locale?.ID ?? "";
}
