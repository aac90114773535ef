using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The pieces of one thing go to the places of another.</summary>
public class DragToAnchorRecipeStep(XElement element) : RecipeStep(element);
