using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>Several things go to one place, or each to its own.</summary>
public class DragToAnchorsRecipeStep(XElement element) : RecipeStep(element);
