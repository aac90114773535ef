using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The slices of the roll go to the plate, one place after the other.</summary>
public class SushiDragToAnchorRecipeStep(XElement element) : RecipeStep(element);

/// <summary>The pieces of one thing go to the places of another.</summary>
public class DragToAnchorRecipeStep(XElement element) : RecipeStep(element);

/// <summary>Several things go to one place, or each to its own.</summary>
public class DragToAnchorsRecipeStep(XElement element) : RecipeStep(element);
