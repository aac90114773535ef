using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

/// <summary>The flat dough gets its shape, and each kind of topping its places.</summary>
[Authored]
public class PizzaCutStep : IStep
{
    [Authored]
    ShapedDough? _pizzaDough;

    [Authored]
    ShapedIngredientAnchors? _shapedIngredientAnchors;

    public void OnBegin()
    {
        _pizzaDough?.SetShape(ShapedDough.PizzaShape.Circle);
        if (_shapedIngredientAnchors == null)
            return;
        _shapedIngredientAnchors.CurrentShape = ShapedDough.PizzaShape.Circle;
        _shapedIngredientAnchors.Initialize();
    }

    public void OnEnd() { }
}
