using System.Xml.Linq;

namespace Corvel.QZB;

public class FlattenDoughRecipeStep(XElement element) : RecipeStep(element);
