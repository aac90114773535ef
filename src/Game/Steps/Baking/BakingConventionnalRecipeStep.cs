using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The dish bakes as long as the child sets on the oven's dial.</summary>
public class BakingConventionnalRecipeStep(XElement element) : RecipeStep(element)
{
    const float DefaultDuration = 15;
    float m_BakeDuration;

    public float BakeDuration => m_BakeDuration;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        m_BakeDuration = element.StrictNumber("timer", DefaultDuration);
    }
}
