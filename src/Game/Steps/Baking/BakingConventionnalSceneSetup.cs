namespace Corvel.QZB;

public class BakingConventionnalSceneSetup : SceneSetup
{
    public SceneObject? m_ToolAnchor;
}
