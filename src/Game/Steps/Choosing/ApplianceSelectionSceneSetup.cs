/*
 * Holds the anchor that gives a kept tool its place and scale.
 */
namespace Corvel.QZB;

public class ApplianceSelectionSceneSetup : SceneSetup
{
    public Transform? m_ApplianceAnchor;
    public Transform? ApplianceAnchor => m_ApplianceAnchor;
}
