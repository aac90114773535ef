using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The parts of a dish are put together.</summary>
public class AssemblingRecipeStep(XElement element) : RecipeStep(element)
{
    /// <summary>Which parts.</summary>
    public string AssemblingType { get; private set; } = "";

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AssemblingType = element.Text("assemblingType") ?? "";
    }
}

/// <summary>One bowl takes over what is in another.</summary>
public class BowlCopyRecipeStep(XElement element) : RecipeStep(element);

/// <summary>Of the cut sandwich one quarter stays.</summary>
public class SandwichSplitRecipeStep(XElement element) : RecipeStep(element);
