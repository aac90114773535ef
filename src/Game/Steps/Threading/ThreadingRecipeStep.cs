/*
 * Reads a threading step from its recipe element: the base class loads first, then the skewer
 * prefab's path is taken, and the instruction is the same text as the ingredients.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>Pieces are threaded onto sticks until these are full.</summary>
public class ThreadingRecipeStep(XElement element) : RecipeStep(element)
{
    string? m_SkewerPrefabPath;
    public string? SkewerPrefabPath => m_SkewerPrefabPath;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        m_SkewerPrefabPath = element.Text("skewerPrefabPath");
    }

    public override string GetIngredientText() => IcingRecipeStep.GetIngredientText(AddedItems);

    public override string GetInstruction() => GetIngredientText();
}
