namespace Corvel.QZB
{
    public class AssembleSceneSetup : SceneSetup
    {
        public Transform? m_DessertAnchor;
    }
}
