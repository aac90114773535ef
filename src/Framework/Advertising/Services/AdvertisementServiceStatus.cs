/*
 * Names the states an ad service's listener can report; the timer tracker sends some and the intro
 * view reacts to others.
 */
namespace Corvel.Advertising.Services;

public enum AdvertisementServiceStatus
{
    Unknown,
    AdCacheRequested,
    AdDisplayRequested,
    AdDisplayTimedOut,
    AdDisplayed,
    AdClosedByUser,
    AdDisplayFailed,
    AdDismissed,
    AdCacheSucess,
    AdCacheFailed,
    AdCacheTimedOut,
    AdClickedByUser,
    AdPaused,
    AdPlaying,
    AdStopped,
    AdRewardRecieved,
    AdStatusCheck,
}
