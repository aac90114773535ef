/*
 * Holds the anchors that place the poured bowl and the receiving bowl.
 */
namespace Corvel.QZB;

public class BowlTransferSceneSetup : SceneSetup
{
    public Transform? m_BowlFromAnchor;
    public Transform? m_BowlToAnchor;
}
