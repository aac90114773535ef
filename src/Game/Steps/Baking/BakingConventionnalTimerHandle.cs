/*
 * Turns the position of a finger into an angle for the dial's handle and tells observers whether
 * it was left at the wanted time. A touch runs through Take, Turn and Release, which set the
 * target m_NewAngle; OnFrame then moves the picture towards that target at a limited speed and
 * holds it at m_BakeAngle. Angles are kept in the form that KitchenTimer.Standard gives, whole
 * degrees above -360 and up to 0, so that they can be compared with < and ==. Init has to come
 * before the first touch, since it sets the angle to reach.
 */
namespace Corvel.QZB;

/// <summary>The child turns it to the time that the recipe asks for, and no further.</summary>
public class BakingConventionnalTimerHandle : Subject, ITouchable
{
#pragma warning disable CS8981 // the name is given
    public enum events
    {
        TIMER_SET,
        TIMER_TOUCHED,
        TIMER_RELEASED,
    }
#pragma warning restore CS8981
    public const float BAKE_OVEN_TIMER_MAX_DURATION = KitchenTimer.BAKE_OVEN_TIMER_MAX_DURATION;
    public const float ROTATION_SPEED = 200;
    public const float HANDLE_ANGLE_ADJUSTMENT = -90;
    const string CrankingTag = "Cranking";
    const float NoWay = 1e-5f;

    public CorvelSprite? m_TimerHandleAsset;
    public HintAnimation? m_HintAnimation;
    public SoundClip? m_SFXCrank;
    TouchableComponent? m_TouchableComponent;
    float m_NewAngle;
    float m_BakeAngle;
    float m_TouchBeginHandleAngle;
    float m_TouchBeginFingerAngle;
    bool m_IsTouching;

    float HandleAngle
    {
        get => m_TimerHandleAsset == null ? 0 : KitchenTimer.Standard(m_TimerHandleAsset.Transform.Euler.Z);
        set
        {
            if (m_TimerHandleAsset != null)
                m_TimerHandleAsset.Transform.Euler = m_TimerHandleAsset.Transform.Euler.WithZ(value);
        }
    }

    public static float GetStandardAngle(float angle) => KitchenTimer.Standard(angle);

    public static float GetDeltaAngle(float left, float right) => KitchenTimer.Standard(left) - KitchenTimer.Standard(right);

    /// <summary>
    /// Tells whether left lies nearer to the top of the dial, at 0 or -360, than to right. With
    /// right at -90, a left of -350 is 10 from the top and 260 from right, so true; a left of -100
    /// is 100 from the top and 10 from right, so false.
    /// </summary>
    public static bool IsAngleCloserToLeft(float left, float right) =>
        MathF.Abs(left) is var l && MathF.Abs(MathF.Abs(right) - l) is var d && (l < d || MathF.Abs(360 - l) < d);

    /// <summary>
    /// Depth is dropped, and a point on the centre itself gives the zero vector, from which
    /// GetAngle makes 0.
    /// </summary>
    public Vector3 GetDirection(Vector3 point) =>
        m_TimerHandleAsset != null && (Vector2)(point - m_TimerHandleAsset.Transform.Position) is var way && way.Length > NoWay
            ? (Vector3)way.Normalized
            : default;

    public float GetAngle(Vector3 point) => GetDirection(point) is var way ? MathF.Atan2(way.Y, way.X) * Numbers.ToDegrees : 0;

    protected override void OnWake()
    {
        m_TouchableComponent = new TouchableComponent(this, true);
        m_TouchableComponent.RegisterTouchComponent(TouchPriority.Medium);
        m_TouchableComponent.TouchHandler.HandleMultipleTouch = true;
        m_TouchableComponent.TouchHandler.KeepsFirstTouch = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_TimerHandleAsset = null;
    }

    public void Init(float bakeDuration)
    {
        m_BakeAngle = KitchenTimer.Standard(KitchenTimer.AngleOf(bakeDuration));
        m_TouchableComponent?.TouchHandler.AwaitsFinger = true;
        m_HintAnimation.Live?.ShowWhile(() => !m_IsTouching && m_NewAngle != m_BakeAngle);
    }

    /// <summary>
    /// Sets the target and no more: OnFrame still has to carry the handle there.
    /// </summary>
    public void End() => m_NewAngle = m_BakeAngle;

    void TurnTo(float angle)
    {
        // Compared before the old target is overwritten: the crank sounds while the target changes
        // and falls silent on a move that leaves it the same.
        Crank(angle != m_NewAngle);
        m_NewAngle = angle;
    }

    void Crank(bool sounds)
    {
        if (sounds)
            this.StartLoop(CrankingTag, m_SFXCrank);
        else
            this.StopLoop(CrankingTag);
    }

    public bool OnTouchBegan(TouchEvent evt) => Take(TouchPoints.Of(evt));

    public void OnTouchMoved(TouchEvent evt)
    {
        if (evt.DeltaTime > 0)
            Turn(TouchPoints.Of(evt));
    }

    public void OnTouchEnded(TouchEvent evt) => Release();

    protected bool Take(Vector3 finger)
    {
        NotifyObservers(events.TIMER_TOUCHED);
        m_TouchBeginHandleAngle = HandleAngle;
        if (
            m_TimerHandleAsset != null
            && m_TimerHandleAsset.Get<Collider>() is { } area
            && !area.Bounds.Contains(finger.WithZ(m_TimerHandleAsset.Transform.Position.Z))
        )
            return false;
        m_IsTouching = true;
        // The adjustment puts 0 at the top: a finger above the centre has the angle 90 and gives
        // 0, one to the right has 0 and gives -90.
        m_TouchBeginFingerAngle = KitchenTimer.Standard(GetAngle(finger) + HANDLE_ANGLE_ADJUSTMENT);
        TurnTo(m_TouchBeginFingerAngle);
        return true;
    }

    protected void Turn(Vector3 finger)
    {
        // Adds the way the finger has gone to the handle's angle at the touch. With the handle at
        // 0, a drag from the right (-90) to the bottom gives 0 + (-90 + 90) - 90 = -90, a quarter
        // turn clockwise.
        if (m_IsTouching)
            TurnTo(KitchenTimer.Standard(m_TouchBeginHandleAngle + (GetAngle(finger) - m_TouchBeginFingerAngle) + HANDLE_ANGLE_ADJUSTMENT));
    }

    protected void Release()
    {
        m_IsTouching = false;
        // Drops what is left of the turn, so the handle stays where it is seen, and that angle
        // decides between TIMER_SET and TIMER_RELEASED.
        m_NewAngle = HandleAngle;
        Crank(false);
        NotifyObservers(m_NewAngle == m_BakeAngle ? events.TIMER_SET : events.TIMER_RELEASED);
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        float was = HandleAngle;
        float now = was;
        float step = ROTATION_SPEED * Time.Delta;
        if (m_NewAngle < now)
            now = MathF.Max(KitchenTimer.Standard(now - step), m_NewAngle);
        else if (m_NewAngle > now)
            now = MathF.Min(KitchenTimer.Standard(now + step), m_NewAngle);
        // Smaller means further clockwise than wanted. This also catches a turn back over the top:
        // from -2, a step of 3 towards 0 gives Standard(1) = -359, which becomes 0 when the goal
        // is -90.
        if (now < m_BakeAngle)
            now = IsAngleCloserToLeft(now, m_BakeAngle) ? 0 : m_BakeAngle;
        if (now != was)
            HandleAngle = now;
    }
}
