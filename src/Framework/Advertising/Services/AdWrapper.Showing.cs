/*
 * Takes sorted entries to a handler that displays them. `Show` sets the reward and turns away a
 * service that must load ahead but has nothing loaded. `HandleAd` then either displays at once or,
 * if the service need not load ahead, loads first and displays from `OnLoadedToShow`.
 */
using Corvel.Advertising.Helpers;
using Corvel.Advertising.Services;
using Corvel.Advertising.Telemetry;
using Corvel.Advertising.Utilities;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising;

/// <summary>Shows promotions. Every callback comes once, perhaps within the call.</summary>
public abstract partial class AdWrapper
{
    /// <summary>Asks no rules.</summary>
    public virtual void ShowAd(string location, float reward, Action<bool>? callback) => Show(Sort(EntriesAt(location)), reward, callback);

    void Show(List<AdEntry> sortedEntries, float reward, Action<bool>? callback)
    {
        AdRewardInfo ??= new AdRewardInfo();
        AdRewardInfo.Amount = reward;
        AdvertisementHelper.MoveToNextService();
        // Only a definite false stops here; null, when the state is unknown, goes on to the
        // handler.
        if (m_Configuration is { PreloadRequired: true } && CheckAdLoadStatus(sortedEntries) == false)
        {
            foreach (var entry in sortedEntries)
                AdvertisementTelemetry.LogEvent(
                    new AdTelemetryData(AdHandler.AD_DISPLAY_REQUEST, entry, m_ModuleKey.ToUpperInvariant(), true),
                    (AdHandler.ERROR_CODE, "NO_AD_CACHED")
                );
            LogMessage(eLevel.ERROR, $"{m_ModuleKey} : No ads cached");
            callback?.Invoke(false);
            return;
        }
        HandleAd(sortedEntries, callback);
    }

    protected virtual void HandleAd(IReadOnlyList<AdEntry> sortedEntries, Action<bool>? callback)
    {
        CleanHandlerInstance();
        CreateInstance();
        // Needs an explicit false: without a configuration the handler is asked to display
        // directly.
        if (m_Configuration is { PreloadRequired: false })
            m_CurrentAdHandler!.ManagePreloadAd(sortedEntries, isLoaded => OnLoadedToShow(isLoaded, sortedEntries, callback));
        else
            ManageAd(sortedEntries, callback);
        // The time is noted at the request, whether or not loading or display succeeds, and
        // `TimerCheck` measures the next wait from it.
        foreach (var entry in sortedEntries)
            if (m_Configuration is not null && !m_Configuration.IgnoreTimeLocations.Contains(entry.Location))
                m_LocationTimer[entry.Location!] = AdUtils.GetUnixTimestamp();
        LogMessage(eLevel.INFO, $"{m_ModuleKey} :  AdWrapper Handle Ad");
    }

    void OnLoadedToShow(bool isLoaded, IReadOnlyList<AdEntry> sortedEntries, Action<bool>? callback)
    {
        LogMessage(eLevel.INFO, $"Ad Cache result: {isLoaded}");
        // Loading may take a while, so even a loaded promotion is dropped if nobody wants it any
        // more.
        if (!isLoaded || !AdvertisementHelper.IsStillWanted)
        {
            callback?.Invoke(false);
            return;
        }
        // The display gets a handler of its own instead of the one that has just loaded.
        CleanHandlerInstance();
        CreateInstance();
        ManageAd(sortedEntries, callback);
    }

    void ManageAd(IReadOnlyList<AdEntry> sortedEntries, Action<bool>? callback) =>
        m_CurrentAdHandler!.ManageAd(sortedEntries, callback, m_Configuration is { TestModeEnabled: true });
}
