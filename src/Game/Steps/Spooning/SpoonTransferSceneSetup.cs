/*
 * Holds the anchors where SpoonTransferStepView places the receiver and the giver.
 */
namespace Corvel.QZB;

public class SpoonTransferSceneSetup : SceneSetup
{
    public Transform? m_ReceiverAnchor;
    public Transform? m_GiverAnchor;
}
