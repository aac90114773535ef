/*
 * Adds nothing to its base; MilkshakeAddDynamicIngredientsStepView requires this type for its
 * steps.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class MilkshakeAddDynamicIngredientsRecipeStep(XElement element) : CustomAddDynamicIngredientsRecipeStep(element);
