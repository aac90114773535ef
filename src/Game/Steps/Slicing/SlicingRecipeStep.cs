using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The dish itself is cut.</summary>
public class SlicingRecipeStep(XElement element) : RecipeStep(element)
{
    public bool UseFlippedKnifes { get; } = bool.TryParse((string?)element.Attribute("useFlippedKnifes"), out bool flipped) && flipped;
}
