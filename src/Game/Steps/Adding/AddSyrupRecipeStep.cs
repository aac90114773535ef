/*
 * Reads from the step's XML which prefab its syrup bottles are made from; AddSyrupStepView uses a
 * default for null.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class AddSyrupRecipeStep(XElement element) : RecipeStep(element)
{
    public string? BottlePrefabPath { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        BottlePrefabPath = element.Text("bottlePrefabPath");
    }
}
