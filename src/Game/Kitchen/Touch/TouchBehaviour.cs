/*
 * Records one finger's way in world coordinates, which TouchPoints works out from each event. The
 * controller calls began, moved and ended in turn, and subclasses override these to act on the
 * touch. The helpers at the end treat very short ways as having no direction.
 */
namespace Corvel.QZB;

/// <summary>A gesture. This one only remembers where the finger was.</summary>
public class TouchBehaviour(TouchController controller)
{
    public enum eAxis
    {
        X_AND_Y,
        X_ONLY,
        Y_ONLY,
    }

    protected const float NoWay = 1e-5f;

    protected TouchController m_TouchController = controller;
    protected float m_DeltaTime;
    protected Vector2 m_DeltaPosition;
    protected Vector3 m_StartPosition;
    protected Vector3 m_LastTouchWorldPosition;
    protected Vector3 m_EndPosition;
    protected Vector3 m_DraggingOffset;
    protected eAxis m_LockAxis;

    public float DeltaTime => m_DeltaTime;
    public Vector2 DeltaPosition => m_DeltaPosition;
    public Vector3 StartPosition => m_StartPosition;
    public Vector3 EndPosition => m_EndPosition;
    public Vector3 LastTouchWorldPosition => m_LastTouchWorldPosition;
    public Vector3 DraggingOffset => m_DraggingOffset;
    public eAxis LockAxis
    {
        get => m_LockAxis;
        set => m_LockAxis = value;
    }
    protected Transform Thing => m_TouchController.Transform;

    /// <summary>
    /// Hands the gesture to another controller; Thing follows, as it is read through the controller
    /// each time.
    /// </summary>
    public virtual void Initialize(TouchController controller) => m_TouchController = controller;

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        m_StartPosition = TouchPoints.Of(evt);
        m_DeltaTime = 0;
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        var touch = TouchPoints.Of(evt);
        m_DeltaTime = evt.DeltaTime;
        // The step has to be taken before the last position is overwritten: from (2, 3) to (5, 3)
        // it is (3, 0), the other way round it would be zero.
        m_DeltaPosition = touch - m_LastTouchWorldPosition;
        m_LastTouchWorldPosition = touch;
    }

    public virtual void OnTouchEnded(TouchEvent evt) => (m_DeltaTime, m_EndPosition) = (evt.DeltaTime, TouchPoints.Of(evt));

    /// <summary>
    /// Yields a zero vector for too short a way, which spares callers a division by zero.
    /// </summary>
    protected static Vector2 Direction(Vector2 way) => way.Length > NoWay ? way.Normalized : default;

    /// <summary>0 to 180 degrees; 0 when one of them leads nowhere.</summary>
    protected static float AngleBetween(Vector2 a, Vector2 b) =>
        a.Length * b.Length < 1e-15f ? 0 : MathF.Acos(Numbers.Clamp(Vector2.Dot(a, b) / (a.Length * b.Length), -1, 1)) * Numbers.ToDegrees;
}
