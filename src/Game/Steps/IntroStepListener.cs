namespace Corvel.QZB;

public class IntroStepListener : CommonRecipeStepListener;
