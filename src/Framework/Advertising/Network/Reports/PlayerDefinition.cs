/*
 * Finds the tier by looking the store's country code up in a small table, with TROW for codes that
 * are not in it.
 */
using Corvel.Platforms;

namespace Corvel.CorvelNetwork;

/// <summary>Sorts players by the country of their store.</summary>
public static class PlayerDefinition
{
    const string Others = "TROW";

    static readonly (string Countries, string Tier)[] s_playerMapping =
    [
        ("AU,CA,GB", "T1EN"),
        ("CN,HK,MO,TW", "T1ZH"),
        ("DE,FR,IT", "T1EU"),
        ("US", "T1US"),
    ];

    public static string CountryTierByLocale
    {
        get
        {
            string tier = FindTier(StoreLocalization.Locale.CountryCode);
            if (App.IsDevelopmentBuild)
                Zizorada.LogNative("CNW - Telemetry", tier);
            return tier;
        }
    }

    static string FindTier(string country)
    {
        // Needed before the search, because every string contains the empty one: an unknown
        // country would otherwise land in the first row, T1EN.
        if (country.Length == 0)
            return Others;
        foreach (var (countries, tier) in s_playerMapping)
            if (countries.Contains(country, StringComparison.Ordinal))
                return tier;
        return Others;
    }
}
