namespace Corvel.QZB;

public class IngredientCuttingSceneSetup : SceneSetup
{
    public RecipeItem? m_CuttingBoard;
    public Transform? m_BowlAnchor;
    public Transform? m_CuttingBoardAnchor;

    /// <summary>On the board, so that the knife comes and goes with it.</summary>
    public Transform? m_ToolAnchor;
    public Transform? m_IngredientAnchor;
}
