/*
 * Works the queue of requests and shows promotions. A request notes the current screen and waits
 * in AdRequestQueue until ProcessQueue finds no service at work. DisplayAd then checks permission,
 * network and screen, and ShowAd asks the listed services one after another until one answers yes
 * or none is left. Either way ShowAdvertisementFinished clears the state, raises the result and
 * runs the queue again. Preloading uses the same list, present request and service, so
 * LetServiceGo must end each of its requests too. The order of services and the attempts at each
 * place are also kept here.
 */
using Corvel.Advertising.Services;
using Corvel.Advertising.Utilities;
using Corvel.Flow;
using Corvel.Networking;
using Corvel.Saving;
using static Corvel.Advertising.AdConfig;

namespace Corvel.Advertising.Helpers;

/// <summary>Requests are worked one at a time, and each ends exactly once: refused at once, or when its promotion is over.</summary>
public static partial class AdvertisementHelper
{
    /// <summary>
    /// Attempts by location, as far as this run has needed them. SaveManager holds the lasting
    /// counts.
    /// </summary>
    static readonly Dictionary<string, int> s_locationAttemptCount = [];

    /// <summary>Those still to ask for the present request.</summary>
    static readonly Queue<string> s_listOfAdServices = [];
    /// <summary>
    /// OneAnswer compares against it, so changing it makes answers to an earlier request void.
    /// </summary>
    static AdRequest? s_currentProcessingAdRequest;
    /// <summary>
    /// The screen on which the present showing began; IsStillWanted compares it with the current
    /// one.
    /// </summary>
    static string s_viewLocation = "";
    static string s_locationPrefix = "";
    static float s_requestedReward;
    /// <summary>
    /// How many names are moved to the back of the list when the priority type is CYCLE.
    /// </summary>
    static int s_adServiceIndex;
    static bool s_isTakingRequests;

    /// <summary>The service at work. While there is one, requests wait.</summary>
    public static AdService? CurrentProcessingAdService { get; private set; }
    /// <summary>
    /// True from the moment DisplayAd accepts a request until it ends. While it is false,
    /// IsStillWanted is true without any check.
    /// </summary>
    public static bool IsAttemptingToShowAd { get; private set; }
    public static string LocationBeingShown { get; private set; } = "";
    public static string LastServedService { get; private set; } = "";
    public static string SecondaryAdService { get; set; } = "";

    /// <summary>Of the entry that a handler works on.</summary>
    public static AdType CurrentAdType { get; set; } = AdType.Interstitial;

    /// <summary>In seconds since 1970; what a child asked for by the hub button does not count.</summary>
    public static double LastShownTime { get; private set; }
    public static bool IsAdBeingDisplayed => CurrentProcessingAdService?.Listener.Status == AdvertisementServiceStatus.AdDisplayed;

    // ---- requests ----

    public static void ShowAdvertisement(string location, float reward = 0, string locationPrefix = "", bool ignoreTimers = false) =>
        Ask(AdRequest.eType.SHOW_AD, new Advertisement(location, reward, locationPrefix) { IgnoreTimersValue = ignoreTimers });

    public static void ShowInterstitial(string location, float reward = 0, string locationPrefix = "") =>
        ShowAdvertisement(location, reward, locationPrefix);

    public static void ShowRewardAdvertisement(string location, bool ignoreTimers = false) =>
        Ask(AdRequest.eType.SHOW_REWARD_AD, new Advertisement(location) { IgnoreTimersValue = ignoreTimers });

    public static AdRequest CreateRequest(Advertisement advertisement, AdRequest.eType type) => new() { Ad = advertisement, Type = type };

    static void Ask(AdRequest.eType type, Advertisement advertisement)
    {
        var request = CreateRequest(advertisement, type);
        // The request may wait behind others. DisplayAd compares this name with the screen of that
        // later moment.
        request.ViewLocation = CurrentViewName;
        AdRequestQueue.Add(request);
        ProcessQueue();
    }

    static string? CurrentViewName => FlowManager.Present?.CurrentView?.Name;

    /// <summary>
    /// False when the child has left the screen for which the present promotion was meant, a parent has said no, or the game has.
    /// </summary>
    internal static bool IsStillWanted =>
        !IsAttemptingToShowAd || (IsStillThere && CurrentViewName == s_viewLocation && AreAllowed && IsAllowedByGame());

    /// <summary>
    /// True without a view as well. IsStillWanted then fails on the name, because s_viewLocation is
    /// never null.
    /// </summary>
    static bool IsStillThere => FlowManager.Present?.CurrentView is not { IsLeaving: true };

    /// <summary>Many requests may end at once: they are taken in a loop, not inside each other's end.</summary>
    public static void ProcessQueue()
    {
        // A request that ends inside the loop calls this again. That call returns here and the
        // outer loop takes the next one, so ten refusals in a row do not nest ten deep.
        if (s_isTakingRequests)
            return;
        s_isTakingRequests = true;
        try
        {
            // The service is tested first, so Get is not called while one is at work and the
            // request stays in the queue.
            while (CurrentProcessingAdService is null && AdRequestQueue.Get() is { } request)
                Process(request);
        }
        finally
        {
            // Without the finally, one exception would leave the flag set and no request would be
            // taken again.
            s_isTakingRequests = false;
        }
    }

    static void Process(AdRequest request)
    {
        // Set before the work starts, since CacheAdvertisement, ShowAd and OneAnswer read it.
        s_currentProcessingAdRequest = request;
        if (request.Ad is null)
            return;
        if (request.Type is AdRequest.eType.PRELOAD_AD or AdRequest.eType.PRELOAD_REWARD_AD)
            PreloadAd(request);
        else
            DisplayAd(request);
    }

    // ---- showing ----

    static void DisplayAd(AdRequest request)
    {
        var advertisement = request.Ad!;
        if (
            !AreAllowed
            || Configuration.ListOfDisabledLocations.Contains(advertisement.Location)
            || !CorvelInternetReachability.Instance.IsInternetReachable
        )
        {
            EndWithoutShowing();
            return;
        }
        s_viewLocation = CurrentViewName ?? "";
        FillServiceList();
        // Asked for on one screen but reached on another, a request is refused. So it is when
        // there is no view or the document lists no service.
        if (CurrentViewName is null || s_viewLocation != request.ViewLocation || s_listOfAdServices.Count == 0)
        {
            s_viewLocation = "";
            EndWithoutShowing();
            return;
        }
        // Must be set before IncreaseAttempt, which counts for this place.
        LocationBeingShown = advertisement.Location;
        s_locationPrefix = advertisement.LocationPrefix;
        IsAttemptingToShowAd = true;
        // Counted before a service is asked, so the first attempt is passed on as 1. It stays
        // counted if nobody shows anything.
        IncreaseAttempt();
        s_requestedReward = advertisement.RewardValue;
        ShowAd(advertisement.IgnoreTimersValue);
    }

    static void EndWithoutShowing()
    {
        // A refusal raises the failure event here and then the general result event in
        // ShowAdvertisementFinished.
        s_onAdFailure.InvokeEach();
        ShowAdvertisementFinished();
    }

    /// <summary>Asks the next service. A child that has left its screen sees nothing any more.</summary>
    static void ShowAd(bool ignoreTimers)
    {
        // The request's own flag wins over the argument. That is why AdResultCallback can pass
        // false after a failure and the timers are still ignored for the next service.
        ignoreTimers = s_currentProcessingAdRequest?.Ad?.IgnoreTimersValue ?? ignoreTimers;
        // Checked again before each service, and before a name is taken. Each round takes at least
        // one name, so the asking comes to an end.
        if (!IsStillWanted || TakeNextService() is not { } service)
        {
            EndWithoutShowing();
            return;
        }
        CurrentProcessingAdService = service;
        service.Listener.SendServiceStatus(AdvertisementServiceStatus.AdDisplayRequested);
        var wrapper = service.Advertisement;
        var callback = OneAnswer(AdResultCallback);
        try
        {
            // Ignoring timers takes the direct call, which gets neither the prefix nor the number
            // of attempts.
            if (ignoreTimers)
                wrapper.ShowAd(LocationBeingShown, s_requestedReward, callback);
            else
                wrapper.ShowInterstitial(
                    LocationBeingShown,
                    s_locationPrefix,
                    s_requestedReward,
                    AttemptsAt(LocationBeingShown),
                    callback,
                    false
                );
        }
        catch (Exception e)
        {
            Log.Exception(e);
            // A service that throws counts as a no and the next is asked, unless it had already
            // answered.
            callback(false);
        }
    }

    static bool IsAllowedByGame()
    {
        try
        {
            return CanShowAdvertisements();
        }
        catch (Exception e)
        {
            // If the game's rule throws, nothing is shown.
            Log.Exception(e);
            return false;
        }
    }

    /// <summary>The first answer counts, and only while its request is the present one.</summary>
    static Action<bool> OneAnswer(Action<bool> callback)
    {
        var request = s_currentProcessingAdRequest;
        bool isAnswered = false;
        return isDone =>
        {
            // Yes followed by no from one service counts as yes. An answer that comes after its
            // request has ended finds another request or null here and is dropped.
            if (isAnswered || request != s_currentProcessingAdRequest)
                return;
            // Set before the callback runs, so that an answer given again from inside it is
            // dropped too.
            isAnswered = true;
            callback(isDone);
        };
    }

    /// <summary>Names that nobody registered are passed over.</summary>
    static AdService? TakeNextService()
    {
        while (s_listOfAdServices.TryDequeue(out string? name))
            if (GetAdServiceFromName(name.ToUpperInvariant()) is { } service)
                return service;
        return null;
    }

    static void AdResultCallback(bool isShown)
    {
        if (!isShown)
        {
            ShowAd(false);
            return;
        }
        // Not null here: ShowAd sets it before it asks the service.
        var service = CurrentProcessingAdService!;
        LastServedService = service.ServiceName;
        SaveManager.Instance.Save(LastSuccessfulServiceKey, LastServedService);
        // Sets the flag on one service and takes it from the others. ReOrderAdServiceList reads it
        // for the next request.
        foreach (var other in s_advertisements.Values)
            other.Listener.DidSucceedLastAttempt = other == service;
        // The type must be read before ShowAdvertisementFinished sets it to None.
        if (CurrentAdType != AdType.HubButton)
            LastShownTime = AdUtils.GetUnixTimestamp();
        AdWrapper.UpdateMaxAdsTimeStamp(CurrentAdType);
        UpdateAdsShownToday();
        // Raised before the state is cleared, so listeners can still read LocationBeingShown.
        s_onAdSuccess.InvokeEach();
        ShowAdvertisementFinished();
    }

    static void UpdateAdsShownToday()
    {
        if (CurrentAdType != AdType.Reward)
            return;
        // Without a saved count it starts from 0, so the first reward saves 1.
        int shown = SaveManager.Instance.Load(AdWrapper.ADS_SHOWN_TODAY_COUNT, 0);
        SaveManager.Instance.Save(AdWrapper.ADS_SHOWN_TODAY_COUNT, shown + 1);
    }

    static void ShowAdvertisementFinished()
    {
        IsAttemptingToShowAd = false;
        LocationBeingShown = "";
        s_locationPrefix = "";
        CurrentAdType = AdType.None;
        s_requestedReward = 0;
        // Comes before the result event, so listeners find no service at work and may ask for the
        // next promotion.
        LetServiceGo();
        s_onAdResult.InvokeEach();
        ProcessQueue();
    }

    static void LetServiceGo()
    {
        s_listOfAdServices.Clear();
        // The handler is cleaned while the service is still known; the next line forgets it.
        CurrentProcessingAdService?.Advertisement.CleanHandlerInstance();
        CurrentProcessingAdService = null;
        s_currentProcessingAdRequest = null;
    }

    // ---- the order of services ----

    static void FillServiceList()
    {
        s_listOfAdServices.Clear();
        foreach (string name in Configuration.AdServices)
            s_listOfAdServices.Enqueue(name);
        ReOrderAdServiceList();
    }

    /// <summary>In turn, and never first the one that showed the last promotion.</summary>
    static void ReOrderAdServiceList()
    {
        // Other priority types keep the order of the document.
        if (Configuration.AdPriorityType != AdvertisementHelperConfiguration.PriorityType.CYCLE || s_listOfAdServices.Count == 0)
            return;
        // With index 1, A B C becomes B C A. If B showed the last promotion, the step below makes
        // it C A B. A sole service comes back to the front.
        for (int i = 0; i < s_adServiceIndex; i++)
            s_listOfAdServices.Enqueue(s_listOfAdServices.Dequeue());
        if (GetAdServiceFromName(s_listOfAdServices.Peek()) is { Listener.DidSucceedLastAttempt: true })
            s_listOfAdServices.Enqueue(s_listOfAdServices.Dequeue());
    }

    public static int GetAdServiceIndex() => s_adServiceIndex;

    public static void MoveToNextService()
    {
        if (Configuration.AdPriorityType != AdvertisementHelperConfiguration.PriorityType.CYCLE)
            return;
        s_adServiceIndex++;
        // With three services the index runs 0, 1, 2 and then 0 again. It is saved, so the turn
        // goes on after a restart.
        if (s_adServiceIndex >= Configuration.AdServices.Count)
            s_adServiceIndex = 0;
        SaveManager.Instance.Save(AdvertisementIndexSaveKey, s_adServiceIndex);
    }

    // ---- attempts at a place, over all runs ----

    public static int IncreaseAttempt()
    {
        string location = LocationBeingShown;
        if (location.Length == 0)
            return 0;
        // Loaded before adding, so that attempts of earlier runs count: a saved 4 becomes 5, which
        // is saved and returned.
        LoadAttempt(location);
        s_locationAttemptCount[location]++;
        SaveAttempt(location);
        return s_locationAttemptCount[location];
    }

    /// <summary>
    /// Reads memory only, and gives 0 for a place that is not in it.
    /// </summary>
    static int AttemptsAt(string location) => s_locationAttemptCount.GetValueOrDefault(location);

    /// <summary>
    /// The location itself is the save key. If nothing is saved, the count in memory stays.
    /// </summary>
    static void LoadAttempt(string location) =>
        s_locationAttemptCount[location] = SaveManager.Instance.Load(location, AttemptsAt(location));

    static void SaveAttempt(string location) => SaveManager.Instance.Save(location, s_locationAttemptCount[location]);

    static void ResetAttemptCount()
    {
        // The saved counts go first, because their keys come from the table that is cleared below.
        // Without a SaveManager only the memory is cleared.
        if (!SaveManager.IsInstanceNull)
            foreach (string location in s_locationAttemptCount.Keys)
                SaveManager.Instance.Remove(location);
        s_locationAttemptCount.Clear();
    }
}
