namespace Corvel.QZB;

/// <summary>What is to come is told; nothing but the next button leads on.</summary>
public class IntroStepView<T> : RecipeStepView<T>
    where T : IntroRecipeStep
{
    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        ShowNextButton();
    }
}

public class IntroStepView : IntroStepView<IntroRecipeStep>;
