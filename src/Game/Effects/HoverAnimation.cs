/*
 * Swings the object about a centre, by a sine of the time spent hovering. StartHovering sets that
 * time to zero and OnFrame adds to it while unpaused. Each position is worked out from the centre,
 * so errors do not add up over the frames.
 */
namespace Corvel.QZB;

/// <summary>Bobs up and down while it is asked to.</summary>
public class HoverAnimation : Component
{
    public const float HOVER_SIN_VELOCITY = 5;
    public static readonly Vector3 DEFAULT_HOVER_OFFSET = new(0, 10, 0);

    public Vector3 m_HoverOffset = DEFAULT_HOVER_OFFSET;
    Vector3 m_InitialPosition;
    bool m_IsHovering;
    /// <summary>
    /// Seconds of hovering, not a speed.
    /// </summary>
    float m_CurrentHoverVelocity;

    protected override void OnWake() => m_InitialPosition = Transform.LocalPosition;

    protected override void OnDestroyed() => StopHovering();

    public virtual void StartHovering(bool setInitialPosition)
    {
        // Otherwise the old centre stays, and an object that stopped in mid-swing returns to it.
        if (setInitialPosition)
            m_InitialPosition = Transform.LocalPosition;
        m_CurrentHoverVelocity = 0;
        m_IsHovering = true;
    }

    /// <summary>Stops; the thing stays where it is.</summary>
    public virtual void StopHovering() => m_IsHovering = false;

    protected override void OnFrame()
    {
        if (!m_IsHovering || PauseManager.Instance.IsPaused)
            return;
        m_CurrentHoverVelocity += Time.Delta;
        // A full swing takes 2π / 5, about 1.26 seconds; the default offset reaches 10 up after a
        // quarter of it and 10 down after three.
        Transform.LocalPosition = m_InitialPosition + m_HoverOffset * MathF.Sin(HOVER_SIN_VELOCITY * m_CurrentHoverVelocity);
    }
}
