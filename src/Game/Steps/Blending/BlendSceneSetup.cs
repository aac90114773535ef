/*
 * Tells the blending view where the jar stands and from which side the blender comes.
 */
namespace Corvel.QZB;

public class BlendSceneSetup : SceneSetup
{
    public Transform? m_BowlAnchor;
    public bool m_MoveBlenderBaseFromLeftSide = true;
    public Transform? BowlAnchor => m_BowlAnchor;
    public bool MoveBlenderBaseFromLeftSide => m_MoveBlenderBaseFromLeftSide;
}
