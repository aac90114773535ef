/*
 * Passes on a selection only after a pause. A matching event stores its parameter and starts the
 * timer, OnFrame drives the timer, and when it is done the name stored last goes to
 * OnIngredientSelected, which derived classes override.
 */
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Waits until the child has settled on something. Whoever wants to remark upon it derives from this.</summary>
public class CommonRecipeStepListener : RecipeStepListener
{
    const float SettleSeconds = 0.75f;
    protected string? m_SelectedIngredient;
    protected Timer m_Timer = new(SettleSeconds);

    protected override void OnWake() => m_Timer.OnDone += PerformSelection;

    protected override void OnDestroyed() => m_Timer.OnDone -= PerformSelection;

    protected override void OnFrame() => m_Timer.Update();

    public override void OnRecipeStepEvent<M>(RecipeStepView<M> stepView, M? recipeStep, string eventName, object? parameter)
        where M : class
    {
        base.OnRecipeStepEvent(stepView, recipeStep, eventName, parameter);
        if (stepView == null || eventName is not (StepEvents.AddedToAnchor or StepEvents.IngredientSelected))
            return;
        // A parameter that is no string becomes null here, so overrides of OnIngredientSelected
        // have to cope with null.
        m_SelectedIngredient = parameter as string;
        m_Timer.Start(SettleSeconds);
    }

    void PerformSelection() => OnIngredientSelected(m_SelectedIngredient);

    protected virtual void OnIngredientSelected(string? ingredientName) { }
}
