/*
 * Gives drinking its own step type, which DrinkStepView<T> requires; the element goes unchanged to
 * EatRecipeStep.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class DrinkRecipeStep(XElement element) : EatRecipeStep(element);
