/*
 * Holds the pictures of one slice: three fillings that can be changed by kind, and a highlight
 * that can be switched or faded. SushiPieceController chooses the names of the pictures.
 */
namespace Corvel;

/// <summary>A slice of the roll; shows what the child has put in.</summary>
public class SushiPiece : Component
{
    public enum IngredientSprite
    {
        Protein,
        VeggieA,
        VeggieB,
    }

    [Authored]
    CorvelSprite? _proteinSprite;

    [Authored]
    CorvelSprite? _veggieASprite;

    [Authored]
    CorvelSprite? _veggieBSprite;

    [Authored]
    CorvelSprite? _highlightSprite;

    public void SetHighlightSprite(bool isVisible) => _highlightSprite.Live?.Owner.Active = isVisible;

    public void FadeHighlight()
    {
        // The fade is asked for while the ring is still on, as the next step switches it off. A
        // ring that is not active in the scene gets no fade.
        if (_highlightSprite.Live is { Owner.ActiveInScene: true } ring)
            Moves.LeaveLook(ring.Owner, ring);
        SetHighlightSprite(false);
    }

    public void ChangeSprite(IngredientSprite ingredient, string newSpriteName)
    {
        var sprite = ingredient switch
        {
            IngredientSprite.Protein => _proteinSprite,
            IngredientSprite.VeggieA => _veggieASprite,
            IngredientSprite.VeggieB => _veggieBSprite,
            _ => null,
        };
        // An empty name or an unknown kind leaves the slice as it was.
        if (sprite != null && newSpriteName.Length > 0)
            sprite.SwitchSprite(newSpriteName);
    }
}
