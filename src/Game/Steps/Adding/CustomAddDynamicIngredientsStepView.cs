/*
 * Extends the dynamic ingredients step in two places: on loading, the tray is told whether to
 * handle several fingers, and on starting, the transfer item's hint is shown for as long as
 * IsThingWaiting allows.
 */
namespace Corvel.QZB;

/// <summary>Shows by the bowl where the chosen thing belongs.</summary>
public class CustomAddDynamicIngredientsStepView<T> : AddDynamicIngredientsStepView<T>
    where T : AddDynamicIngredientsRecipeStep
{
    public const string TRANSFER_TAG = "Transfer";

    public bool m_TrayItemsHandleMultipleTouch = true;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        LetTrayHandleSeveralFingers(m_TrayItemsHandleMultipleTouch);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        // A missing item, controller or hint ends the chain quietly, and the step starts without a
        // hint.
        RecipeManager
            .Instance.GetRecipeItemFromCurrentStep(TRANSFER_TAG)
            ?.Get<BowlTransferController>()
            ?.m_HintAnimation.Live?.ShowWhile(IsThingWaiting);
    }
}

public class CustomAddDynamicIngredientsStepView : CustomAddDynamicIngredientsStepView<CustomAddDynamicIngredientsRecipeStep>;
