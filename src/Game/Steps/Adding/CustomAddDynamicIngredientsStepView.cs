namespace Corvel.QZB;

/// <summary>Shows by the bowl where the chosen thing belongs.</summary>
public class CustomAddDynamicIngredientsStepView<T> : AddDynamicIngredientsStepView<T>
    where T : AddDynamicIngredientsRecipeStep
{
    public const string TRANSFER_TAG = "Transfer";

    public bool m_TrayItemsHandleMultipleTouch = true;
    protected HintAnimation? m_HintAnimation;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        LetTrayHandleSeveralFingers(m_TrayItemsHandleMultipleTouch);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        m_HintAnimation = RecipeManager.Instance.GetRecipeItemFromCurrentStep(TRANSFER_TAG)?.Get<BowlTransferController>()?.m_HintAnimation;
    }

    protected override void OnIngredientDisplayed(IngredientObject thing)
    {
        base.OnIngredientDisplayed(thing);
        m_HintAnimation.Live?.StartAnimation();
    }

    protected override void OnIngredientHidden(IngredientObject thing)
    {
        base.OnIngredientHidden(thing);
        StopHint();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is IngredientObject.eIngredientObjectEvent.DRAG_SUCCESSFUL)
            StopHint();
    }

    void StopHint() => m_HintAnimation.Live?.StopAnimation();
}

public class CustomAddDynamicIngredientsStepView : CustomAddDynamicIngredientsStepView<CustomAddDynamicIngredientsRecipeStep>;
