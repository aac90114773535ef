using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class CustomIcingRecipeStep(XElement element) : IcingRecipeStep(element)
{
    public bool AutoCompleteAndFinish { get; private set; }
    public bool AutoCompleteOnNext { get; private set; }
    public bool SelectUpgradeAutomatically { get; private set; }
    public bool ShowNextButton { get; private set; }

    /// <summary>-1 asks the child.</summary>
    public int DefaultIcingAppliance { get; private set; } = -1;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AutoCompleteAndFinish = element.LooseFlag("autoCompleteAndFinish");
        AutoCompleteOnNext = element.LooseFlag("autoCompleteOnNext");
        ShowNextButton = element.LooseFlag("showNextButton");
        SelectUpgradeAutomatically = element.Flag("selectUpgradeAutomatically", false);
        DefaultIcingAppliance = element.Whole("defaultApplianceIndex", -1);
    }

    public override string GetIngredientText() => Names(AddedItems.Keys, "{0}");
}
