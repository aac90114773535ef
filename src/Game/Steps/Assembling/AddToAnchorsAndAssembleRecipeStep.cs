using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>What was put on the dish is then pushed home.</summary>
public class AddToAnchorsAndAssembleRecipeStep(XElement element) : AddToAnchorsRecipeStep(element)
{
    /// <summary>Which parts; without them choosing is all.</summary>
    public string AssemblingType { get; private set; } = "";

    /// <summary>Nothing is offered that the dish got in an earlier step.</summary>
    public bool ExcludePreviousIngredient { get; private set; }
    public bool ClearHiddenList { get; private set; }

    /// <summary>The next step offers what is left.</summary>
    public bool IsContinued => ExcludePreviousIngredient && !ClearHiddenList;

    string FirstItem => AddedItems.Count > 0 ? SetTextToBold(AddedItems.GetAt(0).Key) ?? "" : "";

    public override string GetIngredientText() => FirstItem;

    public override string GetInstruction() => FirstItem;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AssemblingType = element.Text("assemblingType") ?? "";
        ExcludePreviousIngredient = element.LooseFlag("excludePreviousIngredient");
        ClearHiddenList = element.LooseFlag("clearHiddenList");
    }
}
