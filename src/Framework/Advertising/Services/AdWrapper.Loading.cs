/*
 * Fetches promotions ahead of time, for a whole service, for one place, or again for all known
 * entries. The two preload methods first test whether loading makes sense, answer the callback
 * themselves if it does not or if all is loaded, and otherwise give the sorted entries to a fresh
 * handler. A refresh goes straight to the handler and collects the results in `m_CacheMap` through
 * an event.
 */
using Corvel.Networking;
using static Corvel.Advertising.AdConfig;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising;

/// <summary>Loads promotions before they are needed.</summary>
public abstract partial class AdWrapper
{
    /// <summary>Every unit of the service once.</summary>
    public void PreloadService(Action<bool>? callback)
    {
        if (!CanPreload())
        {
            callback?.Invoke(false);
            return;
        }
        LogMessage(eLevel.INFO, $"Preload ad service : {m_ModuleKey}");
        // A unit used at several places would otherwise be loaded once for each; the first entry
        // in the configuration's order stands for all with the same id and type.
        var units = Sort(m_Configuration!.Locations.Where(entry => entry.Enabled).DistinctBy(entry => (entry.Id, entry.Type)));
        foreach (var unit in units)
            LogMessage(eLevel.INFO, $"{m_ModuleKey} : is adding location : {unit.Location} for preloading");
        if (units.Count == 0)
        {
            LogMessage(eLevel.WARNING, $"{m_ModuleKey} : No locations found");
            callback?.Invoke(false);
        }
        else if (CheckAdLoadStatus(units) == true)
        {
            LogMessage(eLevel.INFO, $"{m_ModuleKey} : All ads in service already cached/loaded");
            callback?.Invoke(true);
        }
        else
            HandlePreloadAdvertisement(units, callback);
    }

    /// <summary>The entries of one place. The callback comes once, perhaps within the call.</summary>
    public void PreloadAdvertisement(string location, string? locationPrefix, int frequency, Action<bool>? callback)
    {
        if (!CanPreload())
        {
            callback?.Invoke(false);
            return;
        }
        LogMessage(eLevel.INFO, $"Preload ad for location : {location} service : {m_ModuleKey}");
        var entries = Sort(EntriesAt(location));
        if (entries.Count == 0)
        {
            LogMessage(eLevel.WARNING, $"{m_ModuleKey} : No locations found");
            callback?.Invoke(false);
            return;
        }
        // One entry that passes is enough, and then all entries of the place go on, including
        // those that failed this check.
        if (!entries.Exists(entry => FrequencyCheck(entry, frequency, location)))
        {
            LogMessage(eLevel.ERROR, $"{m_ModuleKey}: Failed to cache due to Frequency Check: {location}");
            callback?.Invoke(false);
            return;
        }
        if (CheckAdLoadStatus(entries) == true)
        {
            LogMessage(eLevel.INFO, $"{m_ModuleKey} : Ad already loaded call show interstitial : {location}");
            callback?.Invoke(true);
            return;
        }
        // Must come before the daily limit is read: when a day is over this sets the count back to
        // 0, and without it the old count would still block the place.
        foreach (var entry in entries)
            UpdateMaxAdsTimeStamp(entry.AdType());
        if (MaxAdsPerDayShown(entries))
        {
            LogMessage(eLevel.ERROR, $"{m_ModuleKey} : Maximum amount of ads per day has been passed: {location}");
            callback?.Invoke(false);
            return;
        }
        HandlePreloadAdvertisement(entries, callback);
    }

    public void PreLoadAdvertisement(string location, string? locationPrefix, int frequency, Action<bool>? callback) =>
        PreloadAdvertisement(location, locationPrefix, frequency, callback);

    bool CanPreload()
    {
        // A missing configuration counts as disabled.
        if (m_Configuration is not { Enabled: true })
        {
            LogMessage(eLevel.WARNING, $"{m_ModuleKey} Modules disabled, Cannot Preload");
            return false;
        }
        if (CorvelInternetReachability.Instance.IsInternetReachable)
            return true;
        LogMessage(eLevel.WARNING, $"{m_ModuleKey} : Internet not Reachable");
        return false;
    }

    /// <summary>Nothing is known of banners. One that is not loaded decides.</summary>
    public bool? CheckAdLoadStatus(IReadOnlyList<AdEntry> sortedEntries)
    {
        // Unknown is null, and the callers compare with true or false, so null neither skips a
        // preload nor stops a showing. Without a false, the last entry that is no banner decides:
        // true followed by a banner stays true, true followed by null gives null.
        bool? isLoaded = null;
        foreach (var entry in sortedEntries)
        {
            isLoaded = entry.AdType() switch
            {
                AdType.Interstitial => IsInterstitialLoaded(entry),
                AdType.Video => IsVideoAdLoaded(entry),
                AdType.Reward => IsRewardAdLoaded(entry),
                AdType.HubButton => IsHubButtonAdLoaded(entry),
                _ => isLoaded,
            };
            if (isLoaded == false)
                break;
        }
        return isLoaded;
    }

    protected virtual void HandlePreloadAdvertisement(IReadOnlyList<AdEntry> sortedEntries, Action<bool>? callback)
    {
        // `CreateInstance` makes a handler only when there is none, so the reference is dropped
        // first; otherwise this request would share the handler of an earlier one.
        CleanHandlerInstance();
        CreateInstance();
        m_CurrentAdHandler!.ManagePreloadAd(sortedEntries, callback);
    }

    // ---- what is loaded ----

    public virtual void LoadAdIdsForCache()
    {
        // `TryAdd` leaves a status that is already known untouched, so this can run again without
        // losing results.
        foreach (var entry in m_Configuration?.Locations ?? [])
            m_CacheMap.TryAdd(entry, eCacheStatus.UNKNOWN);
    }

    public virtual void RefreshCache()
    {
        // Within one id, later entries of the same type as the first are dropped: Reward, Video,
        // Reward leaves Reward and Video. The array fixes the groups before keys are removed.
        foreach (var unit in m_CacheMap.Keys.GroupBy(entry => entry.Id).ToArray())
        foreach (var repeated in unit.Skip(1).Where(entry => entry.Type == unit.First().Type))
            m_CacheMap.Remove(repeated);
        HandlePreloadAdvertisement(Sort(m_CacheMap.Keys), null);
        // Remembered apart from the current handler, so that `GetHandlerInstance` can still clean
        // it up when it makes the next one.
        _refreshingHandler = m_CurrentAdHandler!;
        _refreshingHandler.CacheRefreshed += OnCacheRefreshCompleted;
    }

    public void OnCacheRefreshCompleted(AdEntry entry, eCacheStatus status) => m_CacheMap[entry] = status;
}
