/*
 * Registers the dish at the scene's InvokerParent, if both are there, and then waits: nothing here
 * finishes the step until OnEvent is called from outside.
 */
namespace Corvel.QZB.Steps.WaitForAnimatorEvent;

/// <summary>Goes on when an animation says so.</summary>
public class WaitForAnimatorEventStepView<T> : RecipeStepView<T>
    where T : WaitForAnimatorEventRecipeStep
{
    protected override void LoadStep()
    {
        base.LoadStep();
        if (SceneSetup is WaitForAnimatorEventSceneSetup { InvokerParent: { } place } && DishOfStep is { } dessert)
            RegisterRecipeItem(dessert, place);
    }

    [Callable]
    public void OnEvent() => OnStepFinish();
}

public class WaitForAnimatorEventStepView : WaitForAnimatorEventStepView<WaitForAnimatorEventRecipeStep>;
