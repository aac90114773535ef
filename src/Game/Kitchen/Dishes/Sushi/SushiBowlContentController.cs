/*
 * Hands out the anchors in list order to the special ingredients that reach the bowl, taking over
 * position and scale from the anchor.
 */
namespace Corvel;

/// <summary>Each piece that comes in gets the next place.</summary>
public class SushiBowlContentController : BowlContentController
{
    [Authored]
    List<Transform> _anchors = [];

    [Authored]
    IngredientAnchors? _ingredientAnchors;

    /// <summary>
    /// Next free anchor. It only grows, so taking a piece out does not free its place.
    /// </summary>
    int _anchorIndex;

    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        // With three anchors the fourth piece ends here: it hangs under the bowl itself and takes
        // no place.
        if (_anchorIndex >= _anchors.Count)
        {
            Log.Error("Sushi Bowl Controller does not support more ingredients than anchors", Owner);
            specialIngredient.Owner.MoveUnder(Owner);
            return;
        }
        var place = _anchors[_anchorIndex++];
        specialIngredient.Owner.MoveUnder(place.Owner);
        (specialIngredient.Transform.Position, specialIngredient.Transform.LocalEuler, specialIngredient.Transform.LocalScale) = (
            place.Position,
            default,
            place.LocalScale
        );
    }
}
