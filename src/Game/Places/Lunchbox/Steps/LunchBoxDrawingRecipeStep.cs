using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxDrawingRecipeStep(XElement element) : LunchBoxCustomizationRecipeStep(element);
