/*
 * Remembers the store's currency code in SaveManager and tells listeners when the store reports
 * one. Initialize subscribes to locale changes and also handles the current locale at once, since
 * it may have been set earlier.
 */
using Corvel.Localization.Services;
using Corvel.Platforms;
using Corvel.Saving;

namespace Corvel.Initialization.Launch.Analytics;

/// <summary>Where the device and its store are, remembered over runs.</summary>
public static class TelemetryLocationInfo
{
    const string StoreLocationKey = "TelemetryLocationInfo_StoreLocation_PrePurchase";
    static Action? s_infoChanged;

    public static event Action InfoChanged
    {
        add => Once.Add(ref s_infoChanged, value);
        remove => s_infoChanged -= value;
    }

    public static void Initialize()
    {
        StoreLocalization.LocaleChanged += OnLocaleChanged;
        OnLocaleChanged(StoreLocalization.Locale);
    }

    static void OnLocaleChanged(StoreLocale? locale)
    {
        // A missing locale or empty code leaves the last saved one in place and tells nobody.
        if (locale is not { CurrencyCode.Length: > 0 })
            return;
        // Saved before the event is raised, so a listener that reads StoreLocation gets the new
        // code.
        SaveLocation(StoreLocationKey, locale.CurrencyCode);
        s_infoChanged?.Invoke();
    }

    static void SaveLocation(string key, string value)
    {
        if (key.Length == 0 || value.Length == 0)
            return;
        SaveManager.Instance.Save(key, value);
        SaveManager.Instance.Save();
    }

    public static string DeviceLocation => CoreServices.Get<ILocalizationService>()?.SystemLocale?.Region.GetTag() ?? "Unknown";
    /// <summary>
    /// A currency code such as "EUR", not a country. The saved one wins over the current locale.
    /// </summary>
    public static string StoreLocation =>
        SaveManager.Instance.Load(StoreLocationKey, "") is { Length: > 0 } saved ? saved : StoreLocalization.Locale.CurrencyCode;
}
