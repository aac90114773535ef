using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The dish goes into a freezer.</summary>
public class FreezeRecipeStep(XElement element) : RecipeStep(element);
