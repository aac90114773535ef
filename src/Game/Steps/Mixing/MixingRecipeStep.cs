using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>What is stirred stays stirred: nobody goes back to that.</summary>
public class MixingRecipeStep(XElement element) : RecipeStep(element)
{
    public override bool ShouldSkipStepOnPrevious() => true;
}
