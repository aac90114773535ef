using System.Xml.Linq;

namespace Corvel.QZB;

public class BreadAddToAnchorRecipeStep(XElement element) : AddToAnchorsRecipeStep(element);
