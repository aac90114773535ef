namespace Corvel.QZB;

public class SlicingSceneSetup : SceneSetup
{
    public Transform? m_DessertAnchor;
    public Transform? DessertAnchor => m_DessertAnchor;
}
