namespace Corvel.QZB;

/// <summary>Pieces of a soup float one before the other.</summary>
public class SoupContentController : BowlContentController
{
    public const string LAYER_PATH = "SpecialIngredient/IngredientLayer/Soup";
    public const float NEW_INGREDIENT_Z_DIFFERENCE = -0.1f;
    public Transform? m_SpecialIngredientAnchorPoint;
    SpecialIngredient? m_PreviousSpecialIngredient;

    public SoupContentController() => m_LayerPath = LAYER_PATH;

    protected override void PositionSpecialIngredient(SpecialIngredient specialIngredient)
    {
        if (m_SpecialIngredientAnchorPoint == null)
        {
            base.PositionSpecialIngredient(specialIngredient);
            return;
        }
        specialIngredient.Owner.MoveUnder(m_SpecialIngredientAnchorPoint.Owner, keepWorld: false);
        specialIngredient.Transform.PlaceLocally(
            new Vector3(
                0,
                0,
                m_PreviousSpecialIngredient == null
                    ? 0
                    : m_PreviousSpecialIngredient.Transform.LocalPosition.Z + NEW_INGREDIENT_Z_DIFFERENCE
            ),
            Quaternion.Identity
        );
        specialIngredient.Transform.LocalScale = Vector3.One;
        m_PreviousSpecialIngredient = specialIngredient;
    }
}
