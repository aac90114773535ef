using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class SaveDessertRecipeStep(XElement element) : RecipeStep(element)
{
    bool saveSoupColor;
    public bool SaveSoupColor => saveSoupColor;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        saveSoupColor = element.Flag("saveSoupColor", false);
    }
}
