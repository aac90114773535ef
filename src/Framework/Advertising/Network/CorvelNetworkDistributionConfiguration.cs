/*
 * Decides by two tables whether a game may be advertised in a country: one leads from the game to
 * its brand, the other from the brand to its blocked countries. IsAppAvailable follows both and
 * answers true wherever a link is missing.
 */
using System.Collections;
using Corvel.Advertising;
using Corvel.Configurations;
using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.CorvelNetwork;

/// <summary>In which countries a game may be advertised.</summary>
public class CorvelNetworkDistributionConfiguration : FilterableConfiguration
{
    const string AppBrands = "APP_BRANDS";
    const string BrandBlocked = "BRAND_BLOCKED";

    Dictionary<string, string>? _appBrands;
    Dictionary<string, HashSet<string>>? _brandBlocked;

    public event Action<DynamicConfiguration>? DataServerError;

    public override string Key => "CorvelNetworkDistribution";

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (!ContainsContent(document))
            return;
        var values = document.Values;
        // Each table is replaced just when its key is present, so a document with one of them
        // keeps the other from before.
        if (values.ContainsKey(AppBrands))
        {
            _appBrands = [];
            foreach (DictionaryEntry app in values[AppBrands] as Hashtable ?? [])
                _appBrands[(string)app.Key] = app.Value as string ?? "";
        }
        if (values.ContainsKey(BrandBlocked))
        {
            _brandBlocked = [];
            // A brand whose value is not a list gets no entry and so counts as not blocked.
            foreach (DictionaryEntry brand in values[BrandBlocked] as Hashtable ?? [])
                if (brand.Value is ArrayList countries)
                    _brandBlocked[(string)brand.Key] = [.. DocumentLists.Read<string>(countries, BrandBlocked)];
        }
    }

    protected override void OnServerResponseError(DataServerRequest request) => DataServerError?.Invoke(this);

    /// <summary>
    /// If a game's brand is blocked in "FR", the answer is false for "FR" and true for "US"; a game
    /// without a brand is available everywhere. Codes must match exactly, upper and lower case
    /// included.
    /// </summary>
    public bool IsAppAvailable(string appCode, string countryCode) =>
        _appBrands?.GetValueOrDefault(appCode) is not { Length: > 0 } brand
        || _brandBlocked?.GetValueOrDefault(brand) is not { } blocked
        || !blocked.Contains(countryCode);
}
