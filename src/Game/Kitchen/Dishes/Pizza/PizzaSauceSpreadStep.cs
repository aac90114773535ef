/*
 * Brings out the shaped dough and the sauce on it, and takes both away on Undo. OnEnd leaves them
 * in sight for the steps that follow. PizzaCutStep comes earlier and sets the shape that Show and
 * ApplyShapeTextures go by.
 */
using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

[Authored]
public class PizzaSauceSpreadStep : IStep
{
    [Authored]
    public class ShapeTextures
    {
        public ShapedDough.PizzaShape pizzaShape;
        public Texture? Mask;
        public Texture? Hint;
    }

    static readonly int s_maskTex = Shaders.Property("_MaskTex");
    static readonly int s_mainTex = Shaders.Property("_MainTex");

    [Authored]
    SceneObject? _pizzaSauceParent;

    [Authored]
    ShapedDough? _shapedDough;

    [Authored]
    List<ShapeTextures> _shapeTextures = [];

    [Authored]
    Renderer? _hintRenderer;

    [Authored]
    Renderer? _revealRenderer;

    [Authored]
    Renderer? _autofilllRenderer;

    public void OnBegin()
    {
        _shapedDough?.Show();
        ShowSauce(true);
    }

    public void OnEnd() { }

    public void Undo()
    {
        _shapedDough?.Hide();
        ShowSauce(false);
    }

    void ShowSauce(bool visible) => _pizzaSauceParent.Live?.Active = visible;

    public void ApplyShapeTextures()
    {
        foreach (var look in _shapeTextures)
        {
            // Without a _shapedDough the comparison is with null, so each entry is skipped. If two
            // entries share the shape, the later one wins.
            if (look.pizzaShape != _shapedDough?.CurrentPizzaShape)
                continue;
            _hintRenderer?.OwnMaterial?.SetTexture(s_mainTex, look.Hint);
            _revealRenderer?.OwnMaterial?.SetTexture(s_maskTex, look.Mask);
            _autofilllRenderer?.OwnMaterial?.SetTexture(s_maskTex, look.Mask);
        }
    }
}
