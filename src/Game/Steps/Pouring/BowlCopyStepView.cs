namespace Corvel.QZB;

/// <summary>Nothing to play: one bowl takes over from another, and the step is over.</summary>
public class BowlCopyStepView<T> : RecipeStepView<T>
    where T : RecipeStep
{
    public const string DEFAULT_TARGET_TAG = "TargetItem";
    public const string TRANSFER_TARGET_TAG = "TransferItem";

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        if (
            RecipeManager.Instance.GetRecipeItemFromCurrentStep(TRANSFER_TARGET_TAG) is { } from
            && RecipeManager.Instance.GetRecipeItemFromCurrentStep(DEFAULT_TARGET_TAG) is { } to
        )
        {
            if (from is Bowl source && to is Bowl target)
            {
                target.CopyContentFrom(source);
                target.ShowSpecialIngredients();
            }
            RecipeManager.Instance.DestroyItem(from);
        }
        PassBy();
    }
}

public class BowlCopyStepView : BowlCopyStepView<BowlCopyRecipeStep>;
