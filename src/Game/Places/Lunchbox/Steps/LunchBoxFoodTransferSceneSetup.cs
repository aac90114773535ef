namespace Corvel.QZB;

public class LunchBoxFoodTransferSceneSetup : SceneSetup
{
    public Transform? m_ToAnchor;
    public Transform? m_FromAnchor;
    public Transform[] m_CatmullRomToAnchors = [];
    public Transform? ToAnchor => m_ToAnchor;
    public Transform? FromAnchor => m_FromAnchor;
    public Transform[] CatmullRomToAnchors => m_CatmullRomToAnchors;
}
