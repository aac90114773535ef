using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>The knife cannot be changed in the middle of a stroke.</summary>
public class CustomSlicingStepView : SlicingStepView
{
    public BoxShape? m_ApplianceToolButtonCollider;

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        base.InitAppliance(appliance);
        m_CurrentApplianceTool.Live?.RegisterObserver(this);
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        m_CurrentApplianceTool.Live?.UnregisterObserver(this);
        base.ReplaceAppliance(appliance);
        m_CurrentApplianceTool.Live?.RegisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        if (
            ReferenceEquals(subject, m_CurrentApplianceTool)
            && argument is CuttingTool.eCuttingEvents what
            && m_ApplianceToolButtonCollider != null
        )
            m_ApplianceToolButtonCollider.Enabled = ((CuttingTool)subject).RestsAfter(what);
        base.OnNotify(subject, argument);
    }

    public override void OnViewClosed()
    {
        if (FlowManager.Instance.LastUsedActionKey != GameConstants.GO_TO_MAIN_MENU_ACTION)
            AdvertisementHelper.PreloadAdvertisement("Activity");
        base.OnViewClosed();
    }
}
