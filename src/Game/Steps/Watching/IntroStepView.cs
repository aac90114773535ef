namespace Corvel.QZB
{
    public class IntroStepView<T> : RecipeStepView<T>
        where T : IntroRecipeStep;

    public class IntroStepView : IntroStepView<IntroRecipeStep>;
}
