using Corvel.Extensions;

namespace Corvel;

/// <summary>One picture on each place of its kind.</summary>
public class AnchoredIngredientLayer : IngredientLayer
{
    IngredientAnchors? _ingredientAnchors;

    public override void Initialize()
    {
        _ingredientAnchors = GetInParents<IngredientAnchors>(true);
        if (_ingredientAnchors == null)
            Log.Error("Ingredient anchor component is missing", Owner);
        else
            PlaceIngredient();
        base.Initialize();
    }

    protected virtual void PlaceIngredient()
    {
        var places = _ingredientAnchors!.GetIngredientAnchors(m_ID);
        var above = new Vector3(0, 0, Transform.LocalPosition.Z); // what came last lies on top
        FillLayers(places.Count);
        for (int i = 0; i < places.Count && i < m_LayerSprites.Count; i++)
        {
            if (m_LayerSprites[i] is not { } sprite)
                continue;
            (sprite.Transform.Position, sprite.Transform.Rotation) = (places[i].Position + above, places[i].Rotation);
            sprite.Transform.SetLossyScale(places[i].WorldScale);
        }
    }

    protected virtual void FillLayers(int count)
    {
        if (m_LayerSprites is not [{ } first, ..])
            return;
        while (m_LayerSprites.Count < count)
            m_LayerSprites.Add(Copy(first.Owner, first.Transform.Parent).Get<CorvelSprite>());
    }
}
