namespace Corvel.QZB;

public class DynamicIngredientCuttingStepListener : CommonRecipeStepListener
{
    public override void OnRecipeStepEvent<M>(RecipeStepView<M> stepView, M? recipeStep, string eventName, object? parameter)
        where M : class
    {
        base.OnRecipeStepEvent(stepView, recipeStep, eventName, parameter);
        if (stepView == null)
            return;
        if (eventName == "ON_ITEM_ADDED")
            OnIngredientSelection();
        else if (eventName == "ON_SLICING")
            OnSlicingStart();
    }

    protected virtual void OnIngredientSelection() { }

    protected virtual void OnSlicingStart() { }
}
