/*
 * A type of its own for cutting into a burger, with all behaviour inherited.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class DynamicIngredientCuttingBurgerRecipeStep(XElement element) : DynamicIngredientCuttingRecipeStep(element);
