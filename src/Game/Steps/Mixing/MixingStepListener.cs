/*
 * Adds nothing to CommonRecipeStepListener but gives the mixing step its own type.
 */
namespace Corvel.QZB;

public class MixingStepListener : CommonRecipeStepListener;
