using System.Xml.Linq;

namespace Corvel.QZB;

public class CheeseGratingRecipeStep(XElement element) : RecipeStep(element);
