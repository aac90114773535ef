using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxPayoffRecipeStep(XElement element) : PayoffRecipeStep(element)
{
    public override bool CanShowMoreApps => false;

    public override bool ShowPausePanel() => false;
}
