using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The dish goes into an oven with a button.</summary>
public class BakeRecipeStep(XElement element) : RecipeStep(element)
{
    public override bool TakesFromDish => true;
}
