/*
 * Undoes the object's scale and movement on its BoxShape in each frame, so the box keeps its first
 * width and height in world units and, on the enabled axes, stays at Target. Target is the
 * anchor's position if that is chosen and present, else the fixed point.
 */
namespace Corvel.QZB;

/// <summary>Keeps a box at one size and place of the world, wherever its object goes.</summary>
public class RepositionCollider : Component
{
    static readonly Vector3 WORLD_CENTER = default;

    public bool m_Horizontally;
    public bool m_Vertically = true;
    public Vector3 m_RepositionToWorldPoint = WORLD_CENTER;
    public bool m_RepositionToTransform;
    public Transform? m_TransformAnchor;
    BoxShape? m_Collider;
    Vector3 m_InitialSize = Vector3.One;

    Vector3 Target => m_RepositionToTransform && m_TransformAnchor != null ? m_TransformAnchor.Position : m_RepositionToWorldPoint;

    public bool IsCentered
    {
        get
        {
            if (m_Collider == null)
                return true;
            var (at, target) = (Transform.Position + Vector3.Scale(m_Collider.Center, Transform.WorldScale), Target);
            return (!m_Horizontally || at.X == target.X) && (!m_Vertically || at.Y == target.Y);
        }
    }

    protected override void OnWake()
    {
        m_Collider = Get<BoxShape>();
        if (m_Collider is not null)
            m_InitialSize = m_Collider.Size;
    }

    protected override void OnFrame()
    {
        if (m_Collider == null)
            return;
        var (scale, way, center) = (Transform.WorldScale, Target - Transform.Position, m_Collider.Center);
        // With a first width of 2 and a scale of 4 the local width is 0.5, which is 2 in the world
        // again.
        m_Collider.Size = new Vector3(m_InitialSize.X / scale.X, m_InitialSize.Y / scale.Y, 1);
        // An object at X 4 with scale 2 and target 10 gets center 3; an axis that is off keeps its
        // center.
        m_Collider.Center = new Vector3(m_Horizontally ? way.X / scale.X : center.X, m_Vertically ? way.Y / scale.Y : center.Y, center.Z);
    }
}
