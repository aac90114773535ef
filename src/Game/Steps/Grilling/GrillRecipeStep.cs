using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>Something is laid on the grill.</summary>
public class GrillRecipeStep(XElement element) : RecipeStep(element)
{
    public override bool TakesWhatWasMade => true;
}
