/*
 * Gives slush pouring a step type that SlushPouringStepView can demand.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class SlushPouringRecipeStep(XElement element) : RecipeStep(element);
