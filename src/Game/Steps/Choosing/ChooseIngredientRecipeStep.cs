/*
 * Reads the ingredients offered for a choice and keeps them by type in the order of the XML, which
 * ChooseIngredientStepView follows when it creates them.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>One of several ingredients is chosen for the next step.</summary>
public class ChooseIngredientRecipeStep(XElement element) : RecipeStep(element)
{
    readonly OrderedDictionary<string, RecipeIngredient> m_ToChooseIngredients = [];

    public OrderedDictionary<string, RecipeIngredient> ToChooseIngredientsList => m_ToChooseIngredients;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        var offered = element.Elements("ingredients").Elements("ingredient").ToArray();
        if (offered.Length == 0)
            Log.Error(" No ingredients in this recipe ");
        // Entries that ReadIngredient cannot make out are left out. Each type may be offered once,
        // since Add throws on a second.
        foreach (var ingredient in offered)
            if (AddIngredientsRecipeStep.ReadIngredient(ingredient) is { } known)
                m_ToChooseIngredients.Add(known.IngredientType, known);
    }
}
