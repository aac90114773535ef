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
