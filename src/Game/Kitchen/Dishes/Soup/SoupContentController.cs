namespace Corvel.QZB;

/// <summary>Pieces of a soup float at a place of their own.</summary>
public class SoupContentController : BowlContentController
{
    public const string LAYER_PATH = "SpecialIngredient/IngredientLayer/Soup";
    public Transform? m_SpecialIngredientAnchorPoint;

    public SoupContentController() => m_LayerPath = LAYER_PATH;

    public override Transform PlaceOfPieces => m_SpecialIngredientAnchorPoint == null ? base.PlaceOfPieces : m_SpecialIngredientAnchorPoint;
}
