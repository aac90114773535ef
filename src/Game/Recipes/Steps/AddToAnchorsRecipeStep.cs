using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>Things from the tray are put into the places of a dish.</summary>
public class AddToAnchorsRecipeStep(XElement element) : RecipeStep(element)
{
    /// <summary>None is an anchor of no kind: it finds no place at all.</summary>
    public string? AnchorType { get; private set; }
    public Type? ItemType { get; private set; }
    public bool AddToRecipeManager { get; private set; }
    public string ItemPrefabPath { get; private set; } = "";
    public bool RemoveAnchorItemOnReset { get; private set; } = true;
    public string SelectedItem { get; set; } = "";
    public bool UseSameItemForAllAnchors { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AnchorType = element.Text("anchorType");
        ItemPrefabPath = element.Text("itemPrefabPath") ?? "";
        ItemType = element.Text("itemType") is { Length: > 0 } name ? Classes.Find(name) : null;
        AddToRecipeManager = element.Flag("addToRecipeManager", false);
        RemoveAnchorItemOnReset = element.Flag("removeItemOnReset", true);
        UseSameItemForAllAnchors = element.LooseFlag("useSameItemForAllAnchors");
    }
}

/// <summary>What was put on the dish is then pushed home.</summary>
public class AddToAnchorsAndAssembleRecipeStep(XElement element) : AddToAnchorsRecipeStep(element)
{
    /// <summary>Which parts; without them choosing is all.</summary>
    public string AssemblingType { get; private set; } = "";

    /// <summary>Nothing is offered that the dish got in an earlier step.</summary>
    public bool ExcludePreviousIngredient { get; private set; }
    public bool ClearHiddenList { get; private set; }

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

/// <summary>Each thing has a second form for a second set of places.</summary>
public class KebabAddToAnchorsRecipeStep(XElement element) : AddToAnchorsRecipeStep(element)
{
    public string? SecondAnchorType { get; private set; }
    public string SecondItemPrefabPath { get; private set; } = "";

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        SecondAnchorType = element.Text("anchorType2");
        SecondItemPrefabPath = element.Text("itemPrefabPath2") ?? "";
    }
}
