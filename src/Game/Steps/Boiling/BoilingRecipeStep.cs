/*
 * Reads the name of the boiling animation from the step's XML; BoilingStepView passes it to the
 * Boiler, and an absent name becomes an empty string.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class BoilingRecipeStep(XElement element) : EatRecipeStep(element)
{
    public const string ATTRIBUTE_ANIMATION_NAME = "animationPrefabName";
    string _boilingAnimationPrefabName = "";
    public string BoilingAnimationPrefabName => _boilingAnimationPrefabName;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        _boilingAnimationPrefabName = element.Text(ATTRIBUTE_ANIMATION_NAME) ?? "";
    }
}
