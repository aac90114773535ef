using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>Every dish has its own names for what is cut into it.</summary>
public class DynamicIngredientCuttingRecipeStep(XElement element) : IngredientCuttingRecipeStep(element)
{
    public override string GetIngredientText() => AddIngredientsRecipeStep.GetNamesOfRecipe(m_AddedIngredients.Keys);
}
