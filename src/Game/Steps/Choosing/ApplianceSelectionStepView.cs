/*
 * Lets the child choose a tool and finishes as soon as the step has started. InitAppliance either
 * hands the tool to RecipeManager, placed at the scene's anchor if there is one, or destroys it.
 */
namespace Corvel.QZB;

/// <summary>Only chooses the tool of later steps.</summary>
public class ApplianceSelectionStepView<T> : RecipeStepView<T>
    where T : ApplianceSelectionRecipeStep
{
    protected ApplianceSelectionSceneSetup? CustomSceneSetup => SceneSetup as ApplianceSelectionSceneSetup;

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance != null && m_RecipeStep!.AddAsPersistentObject)
        {
            // Stored under its item id, and not destroyed here, because later steps use this very
            // object.
            RecipeManager.Instance.AddTool(appliance.m_ItemID, appliance);
            if (CustomSceneSetup?.ApplianceAnchor is { } anchor)
                (appliance.Transform.Position, appliance.Transform.LocalScale) = (anchor.Position, anchor.LocalScale);
            if (m_RecipeStep.HideApplianceAfterSelection)
                appliance.Owner.Active = false;
        }
        else if (appliance != null)
        {
            appliance.Owner.Active = false; // the next step begins with the last picture of this one
            Destroy(appliance.Owner);
        }
        base.InitAppliance(appliance);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        // Nothing is left to play here, as the choice was the whole step.
        OnStepFinish();
    }
}

public class ApplianceSelectionStepView : ApplianceSelectionStepView<ApplianceSelectionRecipeStep>;
