/*
 * Holds the anchors where DippingStepView places dish, bowl and appliance.
 */
namespace Corvel.QZB;

public class DippingSceneSetup : SceneSetup
{
    public Transform? m_DessertAnchor;
    public Transform? m_BowlAnchor;
    public Transform? m_ApplianceAnchor;
    public bool m_MoveBowlIntoScene = true;
}
