/*
 * Reads two flags that decide what becomes of the chosen tool: whether it is kept for later steps,
 * and whether it is then hidden. ApplianceSelectionStepView looks at the second only when the
 * first is set.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The child chooses a tool for later steps.</summary>
public class ApplianceSelectionRecipeStep(XElement element) : RecipeStep(element)
{
    public const string ADD_AS_PERSISTENT_OBJECT_ATTRIBUTE = "addAsPersistentObject";
    public const string HIDE_APPLIANCE_AFTER_SELECTION = "hideApplianceAfterSelection";
    public bool AddAsPersistentObject { get; private set; }
    public bool HideApplianceAfterSelection { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AddAsPersistentObject = element.Flag(ADD_AS_PERSISTENT_OBJECT_ATTRIBUTE, false);
        HideApplianceAfterSelection = element.Flag(HIDE_APPLIANCE_AFTER_SELECTION, false);
    }
}
