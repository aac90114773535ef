/*
 * Holds the scene object at whose transform ThreadingStepView registers the skewer.
 */
namespace Corvel.QZB;

public class ThreadingSceneSetup : SceneSetup
{
    public SceneObject? m_SkewerAnchor;
    public SceneObject? SkewerAnchor => m_SkewerAnchor;
}
