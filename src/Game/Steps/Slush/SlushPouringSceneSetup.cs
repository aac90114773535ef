/*
 * Holds the anchor where SlushPouringStepView places the glass.
 */
namespace Corvel.QZB;

public class SlushPouringSceneSetup : SceneSetup
{
    public Transform? m_GlassAnchor;
    public bool m_SlideBowlInOut = true;
}
