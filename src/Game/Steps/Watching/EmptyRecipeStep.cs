using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>Shows a text and waits for the next button.</summary>
public class EmptyRecipeStep(XElement element) : RecipeStep(element)
{
    public const string SCENE_TEXT_TAG = "text";
    public string? SceneText { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        SceneText = element.Text(SCENE_TEXT_TAG);
    }
}
