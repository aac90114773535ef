namespace Corvel.QZB;

public class CutAndCutoutStepListener : CommonRecipeStepListener;
