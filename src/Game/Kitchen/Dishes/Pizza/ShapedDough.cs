/*
 * Keeps the chosen pizza shape and shows the dough object that belongs to it. Other classes read
 * the shape to pick textures and toppings.
 */
namespace Corvel;

/// <summary>The flat dough in the shape of the pizza.</summary>
public class ShapedDough : Component
{
    public enum PizzaShape
    {
        Circle,
    }

    [Authored]
    public class DoughShapes
    {
        public PizzaShape doughPizzaShape;
        public SceneObject? Dough;
    }

    [Authored]
    List<DoughShapes> _doughShapes = [];

    [Authored]
    PizzaShape _doughPizzaShape;

    public PizzaShape CurrentPizzaShape => _doughPizzaShape;

    static void Show(DoughShapes shape, bool visible) => shape.Dough.Live?.Active = visible;

    /// <summary>
    /// Only stores the shape; what is on screen changes with the next Show.
    /// </summary>
    public void SetShape(PizzaShape shape) => _doughPizzaShape = shape;

    public void Show()
    {
        foreach (var shape in _doughShapes)
        {
            bool isWanted = shape.doughPizzaShape == _doughPizzaShape;
            Show(shape, isWanted);
            // The first match ends the search: entries before it have been hidden, those after it
            // are left as they were.
            if (isWanted)
                return;
        }
    }

    public void Hide()
    {
        foreach (var shape in _doughShapes)
            Show(shape, false);
    }
}
