namespace Corvel.QZB;

public class AddToAnchorsSceneSetup : SceneSetup
{
    public SceneObject? m_AnchorContainerAnchor;
}
