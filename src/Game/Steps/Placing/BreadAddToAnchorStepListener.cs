namespace Corvel.QZB;

public class BreadAddToAnchorStepListener : CommonRecipeStepListener
{
    protected override void OnIngredientSelected(string? ingredientName) { }
}
