using System.Xml.Linq;

namespace Corvel.QZB;

public class CustomFoodColoringRecipeStep(XElement element) : AddFoodColoringRecipeStep(element);
