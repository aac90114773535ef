/*
 * Extends the appliance selection step by one flag from its XML element, which decides whether an
 * upgrade may be selected automatically; without the attribute it is false.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class LunchboxApplianceSelectionRecipeStep(XElement element) : ApplianceSelectionRecipeStep(element)
{
    public bool SelectUpgradeAutomatically { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        SelectUpgradeAutomatically = element.Flag("selectUpgradeAutomatically", false);
    }
}
