using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>A dish as it was photographed, to be eaten bite by bite; what is not eaten lies behind it.</summary>
public class RecipeEatingData : Component
{
    [NotAuthored]
    public string m_RecipeName = "";

    public Transform? m_AssetAnchor;
    public Renderer? m_FoodRenderer;
    public Renderer? m_FoodPropRenderer;
    public EatingCanvas? m_FoodEatingCanvas;
    public CanvasEvaluation? m_FoodCanvasEvaluation;
}
