namespace Corvel.QZB;

/// <summary>The cut sandwich goes away, and one quarter of it comes back on the plate.</summary>
public class SandwichSplitStepView<T> : RecipeStepView<T>
    where T : SandwichSplitRecipeStep
{
    public const string SANDWICH_RECIPE_ITEM_NAME = "Sandwich";
    public const float SANDWICH_MOVE_TIME = 1.5f;
    static readonly Vector3 COCKTAIL_PICK_ROTATION = new(0, 0, 15);

    public Transform? m_OffScreenAnchor;
    Vector3 m_OriginalPosition;

    public override void OnViewOpened()
    {
        if (RecipeManager.Instance.GetRecipeItem(SANDWICH_RECIPE_ITEM_NAME) is not Sandwich sandwich)
        {
            Log.Error("There is no sandwich to split.", Owner);
            OnSandwichReturnedToScreen();
            return;
        }
        m_OriginalPosition = sandwich.Transform.Position;
        Move(sandwich, m_OffScreenAnchor == null ? m_OriginalPosition : m_OffScreenAnchor.Position, () =>
            OnSandwichRemovedFromScreen(sandwich)
        );
    }

    void Move(Sandwich sandwich, Vector3 to, Action done) =>
        Tweens.Move(sandwich.Transform, to, SANDWICH_MOVE_TIME).Ease(Ease.InOutQuad).With(this).Done(done);

    void OnSandwichRemovedFromScreen(Sandwich sandwich)
    {
        sandwich.DestroyDuplicatedContent();
        sandwich.CenterSandwichPieceOntoPlate();
        DestroyExtraSandwichPieces(sandwich);
        RotateCocktailPick(sandwich, COCKTAIL_PICK_ROTATION);
        MoveSandwichBack(sandwich);
    }

    static void DestroyExtraSandwichPieces(Sandwich sandwich) => sandwich.DestroyExtraSandwichPieces();

    static void RotateCocktailPick(Sandwich sandwich, Vector3 angles) =>
        sandwich.CocktailPicks?.CocktailPickBottom.Live?.Transform.LocalEuler += angles;

    void MoveSandwichBack(Sandwich sandwich) => Move(sandwich, m_OriginalPosition, OnSandwichReturnedToScreen);

    void OnSandwichReturnedToScreen()
    {
        base.OnViewOpened();
        PassBy();
    }
}

public class SandwichSplitStepView : SandwichSplitStepView<SandwichSplitRecipeStep>;
