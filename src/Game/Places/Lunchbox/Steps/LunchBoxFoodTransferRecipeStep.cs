using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxFoodTransferRecipeStep(XElement element) : RecipeStep(element);
