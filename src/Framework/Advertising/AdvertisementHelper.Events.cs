using Corvel.Advertising.Services;

namespace Corvel.Advertising.Helpers;

/// <summary>Who adds itself twice is called once.</summary>
public static partial class AdvertisementHelper
{
    static Action? s_onAdSuccess;
    static Action? s_onAdFailure;
    static Action? s_onAdResult;
    static Action? s_advertisementsReady;
    static Action? s_onServerResponseReceivedCallback;
    static Action<bool, string>? s_onPreloadResult;
    static Action<bool, string>? s_onRewardPreloadResult;
    static Action<AdRewardInfo.RewardResult, AdRewardInfo>? s_onAdRewardResult;

    /// <summary>Something was shown, and is over.</summary>
    public static event Action OnAdSuccess
    {
        add => Once.Add(ref s_onAdSuccess, value);
        remove => s_onAdSuccess -= value;
    }

    /// <summary>Nothing was shown.</summary>
    public static event Action OnAdFailure
    {
        add => Once.Add(ref s_onAdFailure, value);
        remove => s_onAdFailure -= value;
    }

    /// <summary>The end of every request to show something, after one of the other two.</summary>
    public static event Action OnAdResult
    {
        add => Once.Add(ref s_onAdResult, value);
        remove => s_onAdResult -= value;
    }

    public static event Action AdvertisementsReady
    {
        add => Once.Add(ref s_advertisementsReady, value);
        remove => s_advertisementsReady -= value;
    }

    public static event Action OnServerResponseReceivedCallback
    {
        add => Once.Add(ref s_onServerResponseReceivedCallback, value);
        remove => s_onServerResponseReceivedCallback -= value;
    }

    /// <summary>With several services a refusal may come before the last one has answered.</summary>
    public static event Action<bool, string> OnPreloadResult
    {
        add => Once.Add(ref s_onPreloadResult, value);
        remove => s_onPreloadResult -= value;
    }

    /// <summary>After each service that was asked.</summary>
    public static event Action<bool, string> OnRewardPreloadResult
    {
        add => Once.Add(ref s_onRewardPreloadResult, value);
        remove => s_onRewardPreloadResult -= value;
    }

    public static event Action<AdRewardInfo.RewardResult, AdRewardInfo> OnAdRewardResult
    {
        add => Once.Add(ref s_onAdRewardResult, value);
        remove => s_onAdRewardResult -= value;
    }

    public static void AdRewardResult(AdRewardInfo.RewardResult result)
    {
        if (CurrentProcessingAdService?.Advertisement is { } wrapper)
            s_onAdRewardResult.InvokeEach(result, wrapper.AdRewardInfo ?? new AdRewardInfo());
    }
}
