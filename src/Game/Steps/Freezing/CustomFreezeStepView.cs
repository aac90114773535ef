using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>An advertisement may be fetched while the next step loads.</summary>
public class CustomFreezeStepView : FreezeStepView
{
    public override void OnViewClosed()
    {
        if (FlowManager.Instance.LastUsedActionKey != GameConstants.GO_TO_MAIN_MENU_ACTION)
            AdvertisementHelper.PreloadAdvertisement("Activity");
        base.OnViewClosed();
    }
}
