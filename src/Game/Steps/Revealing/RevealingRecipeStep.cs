using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>A surface is painted until enough of it is covered.</summary>
public class RevealingRecipeStep(XElement element) : RecipeStep(element)
{
    public float CompletionThreshold { get; private set; }

    /// <summary>The part of the dish whose canvases count; none is the whole dish.</summary>
    public string? CanvasParent { get; private set; }
    public bool CompleteOnAllCanvasFilled { get; set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        CompletionThreshold = element.Number("completionThreshold", 0);
        CanvasParent = element.Text("canvasParent");
        CompleteOnAllCanvasFilled = element.LooseFlag("mustFillAllCanvas");
    }
}
