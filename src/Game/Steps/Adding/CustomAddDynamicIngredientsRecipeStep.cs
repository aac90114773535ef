using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>With names of the dish's own.</summary>
public class CustomAddDynamicIngredientsRecipeStep(XElement element) : AddDynamicIngredientsRecipeStep(element)
{
    public override string GetIngredientText() => GetNamesOfRecipe(AddedIngredientsForInstruction.Keys);
}
