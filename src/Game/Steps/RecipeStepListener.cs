namespace Corvel.QZB;

/// <summary>Hears what happens in a step's scene.</summary>
public class RecipeStepListener : Component
{
    public virtual void OnRecipeStepEvent<M>(RecipeStepView<M> stepView, M? recipeStep, string eventName, object? parameter)
        where M : RecipeStep { }
}
