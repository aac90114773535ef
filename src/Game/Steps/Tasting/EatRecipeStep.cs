/*
 * Sets eating steps apart by type, so that EatStepView<T> can demand them.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class EatRecipeStep(XElement element) : RecipeStep(element);
