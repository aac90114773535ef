/*
 * Adds nothing to RecipeStep but a type that WaitForAnimatorEventStepView can ask for.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class WaitForAnimatorEventRecipeStep(XElement element) : RecipeStep(element);
