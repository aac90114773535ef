using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The slices of the roll go to the plate, one place after the other.</summary>
public class SushiDragToAnchorRecipeStep(XElement element) : RecipeStep(element);
