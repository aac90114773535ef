using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The dish itself is cut.</summary>
public class SlicingRecipeStep(XElement element) : RecipeStep(element)
{
    public bool UseFlippedKnifes { get; } = bool.TryParse((string?)element.Attribute("useFlippedKnifes"), out bool flipped) && flipped;

    /// <summary>What shows a sandwich in halves stands in no document.</summary>
    public override string Text =>
        $"{base.Text} masks=\"{Sandwich.WORLD_SPACE_MASK_PATH};{Sandwich.WORLD_SPACE_MASK_LEFT_PATH};{Sandwich.WORLD_SPACE_MASK_RIGHT_PATH}\"";
}
