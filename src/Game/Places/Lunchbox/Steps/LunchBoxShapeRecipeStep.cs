using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxShapeRecipeStep(XElement element) : LunchBoxCustomizationRecipeStep(element);
