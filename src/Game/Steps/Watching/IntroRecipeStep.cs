/*
 * A recipe step that answers no when the pause panel is asked for.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class IntroRecipeStep(XElement element) : RecipeStep(element)
{
    public override bool ShowPausePanel() => false;
}
