namespace Corvel.QZB;

public class DragToAnchorsSceneSetup : SceneSetup
{
    public SceneObject? m_ToAnchor;
    public List<SceneObject> m_FromAnchors = [];
    public SceneObject? ToAnchor => m_ToAnchor;
    public List<SceneObject> FromAnchors => m_FromAnchors;
}
