namespace Corvel.QZB;

public class CutAndCutoutSceneSetup : IngredientCuttingSceneSetup
{
    public Transform? m_CutoutIngredientAnchor;
    public Transform? m_CutoutToolAnchor;
    public Transform? CutoutIngredientAnchor => m_CutoutIngredientAnchor;
    public Transform? CutoutToolAnchor => m_CutoutToolAnchor;
}
