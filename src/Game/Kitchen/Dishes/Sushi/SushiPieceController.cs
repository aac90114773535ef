/*
 * Puts the slices back into one roll and gives them pictures that match the ingredients.
 * PutTogether must run first, for it remembers the places and sets the index to 0; ChangeSprite is
 * then called once per ingredient and fills the slots in their order.
 */
namespace Corvel;

/// <summary>Dresses the slices in what the child has put in, in the order in which it came.</summary>
public class SushiPieceController : Component, IDragToAnchorPieceController
{
    [Authored]
    public struct IngredientSpriteData()
    {
        public SushiPiece.IngredientSprite IngredientType;
        public string SpritePrefixName = "";
        public string SpriteSuffixName = "";
        public string[] IngredientIds = [];
    }

    readonly record struct Place(Transform? Parent, Vector3 ParentPosition, Vector3 Position);

    [Authored]
    SushiPiece[] _sushiPieces = [];

    /// <summary>
    /// One entry per slot. The entry at the current index is the one an ingredient is compared
    /// with.
    /// </summary>
    [Authored]
    IngredientSpriteData[] _orderedIngredientDatas = [];

    int _ingredientIndex;
    Place[] _places = [];

    public SushiPiece[] SushiPieces => _sushiPieces;
    /// <summary>
    /// Builds a new list at each read, so changing it does not change the slices; SushiPieces hands
    /// out the array itself.
    /// </summary>
    public List<Transform> Pieces => [.. _sushiPieces.Select(static piece => piece.Transform)];

    /// <summary>One roll again, before anything is cut or taken away.</summary>
    public void PutTogether()
    {
        _ingredientIndex = 0;
        // The places are read at the first call alone, so that call must come before any slice has
        // moved. Later calls restore what was read then.
        if (_places.Length == 0)
            _places = Array.ConvertAll(_sushiPieces, p => new Place(
                p.Transform.Parent,
                p.Transform.Parent?.LocalPosition ?? default,
                p.Transform.LocalPosition
            ));
        for (int i = 0; i < _sushiPieces.Length; i++)
        {
            var piece = _sushiPieces[i];
            if (_places[i].Parent is { } parent)
            {
                piece.Owner.MoveUnder(parent.Owner, keepWorld: false);
                // The parent's place is restored too, since a parent that has moved would carry
                // the slice away with it.
                parent.LocalPosition = _places[i].ParentPosition;
            }
            piece.Transform.LocalPosition = _places[i].Position;
            piece.SetHighlightSprite(false);
        }
    }

    public void ChangeSprite(string ingredientId)
    {
        // Once the slots are used up, further ingredients change nothing.
        if (_ingredientIndex >= _orderedIngredientDatas.Length)
            return;
        ref var data = ref _orderedIngredientDatas[_ingredientIndex];
        string? sprite = null;
        foreach (string id in data.IngredientIds)
            if (id.Contains(ingredientId, StringComparison.Ordinal))
                sprite = data.SpritePrefixName + id + data.SpriteSuffixName;
        // No match leaves the index alone, so the next ingredient tries the same slot: if "rice"
        // fails at slot 0, "salmon" is still compared with slot 0.
        if (sprite is null)
            return;
        foreach (var piece in _sushiPieces)
            piece.ChangeSprite(data.IngredientType, sprite);
        _ingredientIndex++;
    }
}
