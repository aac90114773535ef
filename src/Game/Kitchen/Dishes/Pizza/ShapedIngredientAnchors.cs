/*
 * Picks the container of ingredient places by pizza shape. CurrentShape has to be set before
 * Initialize, as PizzaCutStep does.
 */
namespace Corvel;

/// <summary>Dishes of another shape have other places.</summary>
public class ShapedIngredientAnchors : IngredientAnchors
{
    [Authored]
    public class ShapeAnchors
    {
        public ShapedDough.PizzaShape Shape;
        public SceneObject? Anchors;
    }

    [Authored]
    List<ShapeAnchors> _shapeAnchors = [];

    ShapedDough.PizzaShape _currentShape;

    public ShapedDough.PizzaShape CurrentShape
    {
        set => _currentShape = value;
    }

    /// <summary>
    /// A shape with no entry, or an entry without an object, falls back to the container of the
    /// base class.
    /// </summary>
    protected override Transform? GetAnchorContainer() => GetShapeAnchor(_currentShape)?.Transform ?? base.GetAnchorContainer();

    public SceneObject? GetShapeAnchor(ShapedDough.PizzaShape shape) => _shapeAnchors.Find(a => a.Shape == shape)?.Anchors;
}
