namespace Corvel.QZB;

public class RevealingSceneSetup : SceneSetup
{
    public Transform? m_ToolAnchor;
    public Transform? m_ApplianceButtonsAnchor;
    public Transform? m_RecipeItemAnchor;
}
