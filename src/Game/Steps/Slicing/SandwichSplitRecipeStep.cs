using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>Of the cut sandwich one quarter stays.</summary>
public class SandwichSplitRecipeStep(XElement element) : RecipeStep(element);
