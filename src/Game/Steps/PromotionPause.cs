using Corvel.Advertising.Services;

namespace Corvel.QZB;

/// <summary>The game waits while a promotion covers it. What was paused before stays so.</summary>
sealed class PromotionPause
{
    bool _isOn;

    public void Follow(AdvertisementServiceStatus promotion)
    {
        if (promotion == AdvertisementServiceStatus.AdDisplayed && !PauseManager.Instance.IsPaused)
        {
            _isOn = true;
            PauseManager.Instance.Pause();
        }
        else if (promotion is AdvertisementServiceStatus.AdDismissed or AdvertisementServiceStatus.AdDisplayFailed)
            End();
    }

    public void End()
    {
        if (!_isOn)
            return;
        _isOn = false;
        PauseManager.Instance.Resume();
    }
}
