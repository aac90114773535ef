using System.Xml.Linq;

namespace Corvel.QZB;

public class RevealPayoffRecipeStep(XElement element) : RecipeStep(element)
{
    public override bool CanShowMoreApps => false;

    public override bool ShowPausePanel() => false;
}
