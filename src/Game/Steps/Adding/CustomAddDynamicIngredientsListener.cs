namespace Corvel.QZB;

/// <summary>What the child settles on is not remarked upon.</summary>
public class CustomAddDynamicIngredientsListener : CommonRecipeStepListener
{
    protected override void OnIngredientSelected(string? ingredientName) { }
}
