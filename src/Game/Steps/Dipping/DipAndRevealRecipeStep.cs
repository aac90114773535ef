using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The paint is fetched out of a bowl.</summary>
public class DipAndRevealRecipeStep(XElement element) : RevealingRecipeStep(element)
{
    /// <summary>The rest is painted for the child, and the step is over.</summary>
    public bool AutoCompleteAndFinish { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AutoCompleteAndFinish = element.LooseFlag("autoCompleteAndFinish");
    }
}
