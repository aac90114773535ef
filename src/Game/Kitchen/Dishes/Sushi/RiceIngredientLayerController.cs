/*
 * Keeps hold of the rice that lies on the mat and passes the reveal ratio on to it.
 * SushiContentController reports the same rice object for a further spoonful, so a known object
 * takes its next look and a new one is put in place.
 */
namespace Corvel;

/// <summary>Puts the rice in its place on the mat.</summary>
public class RiceIngredientLayerController : Component
{
    [Authored]
    Transform? _anchor;

    SushiRiceSpecialIngredient? _layer;

    public void ShowLayer(float ratio) => _layer.Live?.Show(ratio);

    public void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        if (specialIngredient is not SushiRiceSpecialIngredient rice)
            return;
        if (ReferenceEquals(rice, _layer))
            rice.SetNextSprite();
        else
            SetLayer(rice);
    }

    public void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        if (specialIngredient is SushiRiceSpecialIngredient rice)
            RemoveLayer(rice);
    }

    public void SetLayer(SushiRiceSpecialIngredient? layer)
    {
        if (layer == null)
            return;
        _layer = layer;
        // The parent changes first, without keeping the world position; the anchor, if there is
        // one, then has the last word on the place.
        layer.Owner.MoveUnder(Owner, keepWorld: false);
        if (_anchor != null)
            layer.Transform.Position = _anchor.Position;
        layer.OnDropped();
    }

    public void RemoveLayer(SushiRiceSpecialIngredient layer)
    {
        // Removing some other rice must not make the mat forget the one it shows.
        if (ReferenceEquals(layer, _layer))
            _layer = null;
    }
}
