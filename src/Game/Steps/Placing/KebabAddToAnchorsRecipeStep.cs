using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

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
