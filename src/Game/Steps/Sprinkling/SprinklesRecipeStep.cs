using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class SprinklesRecipeStep(XElement element) : RecipeStep(element)
{
    public string? CanvasParent { get; private set; }
    public bool ShowTools { get; private set; }

    /// <summary>Else a grain falls only where the finger comes down.</summary>
    public bool AllowDrag { get; private set; } = true;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        CanvasParent = element.Text("canvasParent");
        ShowTools = element.Flag("showTools", false);
        AllowDrag = element.Flag("allowDrag", true);
    }

    public override string GetInstruction() => AddedItems.Count == 0 ? "" : SetTextToBold(base.GetInstruction())!;
}
