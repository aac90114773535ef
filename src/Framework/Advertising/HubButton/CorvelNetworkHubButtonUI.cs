using Corvel.Advertising.Helpers;
using Corvel.TouchInput;
using Corvel.UI.Components;

namespace Corvel.CorvelNetwork;

/// <summary>Takes the finger. While a promotion is on its way a tap does nothing.</summary>
public class CorvelNetworkHubButtonUI : UIButton
{
    public override void OnButtonFire()
    {
        if (AdvertisementHelper.IsAttemptingToShowAd)
            return;
        base.OnButtonFire();
        CorvelNetworkHubButtonManager.Instance.OpenCorvelNetworkHub();
        TouchManager.Instance.CancelAllTouches();
    }
}
