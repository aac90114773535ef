using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>Something is dipped into a bowl once.</summary>
public class DippingRecipeStep(XElement element) : RecipeStep(element)
{
    /// <summary>Else the dish itself is dipped.</summary>
    public bool UseApplianceForDipping { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        UseApplianceForDipping = element.Flag("useApplianceForDipping", false);
    }
}
