using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>Patterns to choose from.</summary>
public class ApplyTextureRecipeStep(XElement element) : RecipeStep(element)
{
    /// <summary>Their folder; the name of an item is put right behind it.</summary>
    public string TexturesPath { get; private set; } = "";
    public bool BounceOnTextureSwap { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        TexturesPath = element.Text("texturePath") ?? "";
        BounceOnTextureSwap = element.Flag("bounceOnTextureSwap", false);
    }
}
