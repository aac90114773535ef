using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>A mould is buttered.</summary>
public class GreaseRecipeStep(XElement element) : RevealingRecipeStep(element)
{
    public bool AutoCompleteAndFinish { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AutoCompleteAndFinish = element.LooseFlag("autoCompleteAndFinish");
    }
}
