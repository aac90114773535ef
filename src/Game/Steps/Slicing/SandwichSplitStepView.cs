namespace Corvel.QZB;

/// <summary>Four quarters: a moment to look at them.</summary>
public class SandwichSplitStepView<T> : RecipeStepView<T>
    where T : SandwichSplitRecipeStep
{
    const float TimeToLook = 1.5f;

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        After(TimeToLook, OnStepFinish);
    }
}

public class SandwichSplitStepView : SandwichSplitStepView<SandwichSplitRecipeStep>;
