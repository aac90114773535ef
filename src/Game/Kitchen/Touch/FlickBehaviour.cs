/*
 * Judges a swipe by time and direction. OnTouchBegan fixes the wanted direction from the
 * collider's centre, or the thing's position without one, to m_TargetPosition; OnTouchEnded tells
 * the controller whether the moves took at most 1 second and the swipe kept within 45 degrees of
 * it.
 */
namespace Corvel.QZB;

/// <summary>A quick push towards a place.</summary>
public class FlickBehaviour(TouchController controller) : TouchBehaviour(controller)
{
    public const float MAX_FLICK_TIME = 1;
    public const float MAX_ANGLE_DIFFERENCE = 45;
    float m_TimeLength;
    Vector2 m_TargetDirection;
    Vector2 m_TargetPosition;

    public Vector3 TargetPosition
    {
        set => m_TargetPosition = value;
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        Vector2 center = m_TouchController.Get<Collider>()?.Bounds.Center ?? Thing.Position;
        m_TimeLength = 0;
        // Fixed for the whole touch: a TargetPosition set later counts from the next one.
        m_TargetDirection = m_TargetPosition - center;
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        m_TimeLength += evt.DeltaTime;
        base.OnTouchMoved(evt);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        m_TouchController.Notify(IsFlickSucceded());
    }

    protected virtual bool IsFlickSucceded() =>
        m_TimeLength <= MAX_FLICK_TIME && AngleBetween(m_EndPosition - m_StartPosition, m_TargetDirection) <= MAX_ANGLE_DIFFERENCE;
}
