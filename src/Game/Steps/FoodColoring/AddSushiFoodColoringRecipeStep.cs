using System.Xml.Linq;

namespace Corvel.QZB;

public class AddSushiFoodColoringRecipeStep(XElement element) : AddFoodColoringRecipeStep(element);
