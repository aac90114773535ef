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
