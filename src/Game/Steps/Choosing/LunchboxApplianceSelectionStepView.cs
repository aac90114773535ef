/*
 * Settles how a step gets its appliance: it takes over an earlier one, loads the last of its list
 * by itself, or leaves the choice to the menu of the base class.
 */
using Corvel.Configurations;

namespace Corvel.QZB;

public class LunchboxApplianceSelectionStepView<T> : ApplianceSelectionStepView<T>
    where T : LunchboxApplianceSelectionRecipeStep
{
    /// <summary>
    /// Has to be true together with the step's own flag; if either is false, the menu comes.
    /// </summary>
    public const string AUTO_SELECT_UPGRADE_CONFIGURATION_KEY = "SelectPaidToolAutomatically";

    protected override void LoadApplianceMenu()
    {
        // Asked first, so a step that selects nothing ignores the automatic choice, whatever its
        // flag says.
        if (!m_RecipeStep!.SelectAppliance)
            TakeEarlierAppliance("No appliance selected.");
        else if (
            m_RecipeStep.SelectUpgradeAutomatically && ConfigurationManager.Instance.GetBoolValue(AUTO_SELECT_UPGRADE_CONFIGURATION_KEY)
        )
            AutoLoadAppliance(m_RecipeStep.Appliances[^1]);
        else
            base.LoadApplianceMenu();
    }
}

public class LunchboxApplianceSelectionStepView : LunchboxApplianceSelectionStepView<LunchboxApplianceSelectionRecipeStep>;
