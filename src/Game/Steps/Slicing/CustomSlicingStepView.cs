namespace Corvel.QZB;

/// <summary>The knife cannot be changed in the middle of a stroke.</summary>
public class CustomSlicingStepView : SlicingStepView
{
    public BoxShape? m_ApplianceToolButtonCollider;

    protected override bool LeavesTimeForPromotion => true;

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
        if (ReferenceEquals(subject, m_CurrentApplianceTool))
            (subject as CuttingTool)?.LockExchange(m_ApplianceToolButtonCollider, argument);
        base.OnNotify(subject, argument);
    }
}
