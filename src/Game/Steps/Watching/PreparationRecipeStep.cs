/*
 * Carries hideOnEnd, which PreparationStepView hands to the dessert as m_ShouldHideOnNextStep when
 * the preparation is over.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class PreparationRecipeStep(XElement element) : RecipeStep(element)
{
    public bool HideOnEnd { get; set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        HideOnEnd = element.LooseFlag("hideOnEnd");
    }
}
