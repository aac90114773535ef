using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The child looks at the four quarters of its sandwich.</summary>
public class SandwichSplitRecipeStep(XElement element) : RecipeStep(element);
