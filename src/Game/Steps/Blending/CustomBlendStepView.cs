/*
 * Makes the current blender an observer of the tool selection button. Both may be missing, and
 * then nothing is registered.
 */
namespace Corvel.QZB;

/// <summary>A blender also hears when the child wants another one.</summary>
public class CustomBlendStepView : BlendStepView
{
    protected override bool LeavesTimeForPromotion => true;

    void Listen(bool listens)
    {
        if (m_ApplianceToolSelectionButton == null || m_CurrentBlenderBase == null)
            return;
        if (listens)
            m_ApplianceToolSelectionButton.RegisterObserver(m_CurrentBlenderBase);
        else
            m_ApplianceToolSelectionButton.UnregisterObserver(m_CurrentBlenderBase);
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        base.InitAppliance(appliance);
        Listen(true);
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        // Done before the base call, while the field still holds the blender that was registered.
        Listen(false);
        base.ReplaceAppliance(appliance);
    }
}
