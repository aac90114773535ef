namespace Corvel.QZB;

public class FreezeStepListener : CommonRecipeStepListener;
