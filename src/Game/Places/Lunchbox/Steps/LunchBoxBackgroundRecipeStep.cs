using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxBackgroundRecipeStep(XElement element) : LunchBoxCustomizationRecipeStep(element);
