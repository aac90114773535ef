/*
 * Holds what one promotion pays out: a currency, an amount and the promotion's id.
 * `AdWrapper.Show` creates one when there is none and later overwrites only its amount.
 */
namespace Corvel.Advertising.Services;

/// <summary>What a child gets for watching.</summary>
public class AdRewardInfo
{
    public const float DEFAULT_REWARD_VALUE = 0;

    public enum RewardResult
    {
        None,
        RewardSucces,
        RewardFailed,
    }

    public string AdvertisementID = "";
    public float Amount = DEFAULT_REWARD_VALUE;
    public string CurrencyType = "";

    public AdRewardInfo() { }

    public AdRewardInfo(string currencyType, float amount, string advertisementId)
    {
        CurrencyType = currencyType;
        Amount = amount;
        AdvertisementID = advertisementId;
    }
}
