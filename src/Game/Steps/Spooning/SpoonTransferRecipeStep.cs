/*
 * Gives spoon transfers a step type that SpoonTransferStepView can demand.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class SpoonTransferRecipeStep(XElement element) : RecipeStep(element);
