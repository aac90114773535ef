using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>One bowl takes over what is in another.</summary>
public class BowlCopyRecipeStep(XElement element) : RecipeStep(element);
