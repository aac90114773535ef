/*
 * Reads from the step's element whether the finished dish is to be photographed. PayoffStepView
 * asks for the flag when its view opens, so LoadStep must have run by then.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The finished dish is celebrated; nobody goes back to that.</summary>
public class PayoffRecipeStep(XElement element) : RecipeStep(element)
{
    public const string TAKE_RECIPE_PHOTO_IN_PAYOFF_ATTRIBUTE = "takeRecipePhotoInPayoff";
    public bool TakeRecipePhotoInPayoff { get; private set; }

    public override bool ShouldSkipStepOnPrevious() => true;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        TakeRecipePhotoInPayoff = element.Flag(TAKE_RECIPE_PHOTO_IN_PAYOFF_ATTRIBUTE, true);
    }
}
