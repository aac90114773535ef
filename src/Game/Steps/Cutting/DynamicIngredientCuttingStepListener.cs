/*
 * Adds two hooks to the delayed selection of the base class. They are called at once when an item
 * is added or slicing starts, and do nothing unless overridden.
 */
namespace Corvel.QZB;

public class DynamicIngredientCuttingStepListener : CommonRecipeStepListener
{
    public override void OnRecipeStepEvent<M>(RecipeStepView<M> stepView, M? recipeStep, string eventName, object? parameter)
        where M : class
    {
        base.OnRecipeStepEvent(stepView, recipeStep, eventName, parameter);
        if (stepView == null)
            return;
        if (eventName == StepEvents.ItemAdded)
            OnIngredientSelection();
        else if (eventName == StepEvents.Slicing)
            OnSlicingStart();
    }

    protected virtual void OnIngredientSelection() { }

    protected virtual void OnSlicingStart() { }
}
