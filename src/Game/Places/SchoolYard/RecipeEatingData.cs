namespace Corvel.QZB;

/// <summary>A dish as it was photographed, to be eaten bite by bite; what is not eaten lies behind it, stands on it or is eaten with.</summary>
public class RecipeEatingData : Component
{
    [NotAuthored]
    public string m_RecipeName = "";

    public Renderer? m_FoodRenderer;
    public Renderer? m_FoodPropRenderer;
    public Renderer? m_OnFoodRenderer;
    public Renderer? m_CutleryRenderer;

    [Authored]
    Renderer? _toppings;
    public Renderer? Toppings => _toppings;

    public EatingCanvas? m_FoodEatingCanvas;
    public FoodEvaluation? m_FoodCanvasEvaluation;
}
