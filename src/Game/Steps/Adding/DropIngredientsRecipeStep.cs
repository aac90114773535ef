using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>Something rains onto the dish. It comes by itself, so a child who goes back wants what was before it.</summary>
public class DropIngredientsRecipeStep(XElement element) : RecipeStep(element)
{
    public const string DROPPABLE_PATH = "droppablePath";
    public const string DROPPABLE_INGREDIENT_NAME = "droppableIngredientName";
    string _droppablePath = "IngredientObject/Droppable";
    string _droppableIngredientName = "";

    public string DroppablePath => _droppablePath;
    public string DroppableIngredientName => _droppableIngredientName;

    public override bool ShouldSkipStepOnPrevious() => true;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        _droppablePath = element.Text(DROPPABLE_PATH) ?? "IngredientObject/Droppable";
        _droppableIngredientName = element.Text(DROPPABLE_INGREDIENT_NAME) ?? "";
    }
}
