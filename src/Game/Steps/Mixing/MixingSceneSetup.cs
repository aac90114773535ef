/*
 * Scene anchors from which the mixing step places its bowl and tool.
 */
namespace Corvel.QZB;

public class MixingSceneSetup : SceneSetup
{
    public Transform? m_BowlAnchor;
    public Transform? m_MixToolStartAnchor;
    public Transform? m_MixToolFadeAnchor;
    public bool m_MoveBowlIntoScene = true;
}
