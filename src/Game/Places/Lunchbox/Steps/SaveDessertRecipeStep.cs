/*
 * Loads one switch, saveSoupColor, with which the save step keeps a soup's colour instead of
 * photographing the dish.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class SaveDessertRecipeStep(XElement element) : RecipeStep(element)
{
    bool _saveSoupColor;
    public bool SaveSoupColor => _saveSoupColor;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        _saveSoupColor = element.Flag("saveSoupColor", false);
    }
}
