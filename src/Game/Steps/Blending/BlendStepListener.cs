/*
 * Gives CommonRecipeStepListener a type of its own without adding behaviour.
 */
namespace Corvel.QZB;

public class BlendStepListener : CommonRecipeStepListener;
