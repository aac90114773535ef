using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>An arrow that rocks beside a mark of the timer's dial.</summary>
public class HintArrowPointing : HintAnimation
{
    public enum BakingTimerAngle
    {
        NONE = 0,
        FIFTEEN_DEGREES = 90,
        THIRTY_DEGREES = 180,
        FORTYFIVE_DEGREES = 270,
        FIFTHYFIVE_DEGREES = 330,
        SIXTY_DEGREES = 360,
    }

    public const float SIN_SCALE = 0.8f;
    public const float SIN_SPEED = 3;
    public const float MAX_ANIMATION_DURATION = 3;

    public Transform[] m_AnglePositions = [];
    public SceneObject? m_PointingArrow;
    float m_MaxAngle = 360;
    float m_HoveringValue;
    float m_CurrentDurationTime;
    Vector3 m_StartingRotation;
    Vector3 m_AnimationVector;

    protected override void OnStart() => (m_NextInactivityPrompt, m_StartingRotation) = (Time.Now, Transform.LocalEuler);

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused || !m_StartAnimation || m_PointingArrow == null)
            return;
        if (m_CurrentDurationTime > MAX_ANIMATION_DURATION)
            OnAnimationComplete();
        else if (Time.Now > m_NextInactivityPrompt)
            UpdateArrow();
    }

    public virtual void UpdateArrow()
    {
        m_PointingArrow!.Active = true;
        m_CurrentDurationTime += Time.Delta;
        m_HoveringValue = (m_HoveringValue + Time.Delta * SIN_SPEED) % 2;
        m_PointingArrow.Transform.Position += m_AnimationVector * (SIN_SCALE * MathF.Sin(m_HoveringValue * MathF.PI));
    }

    public override void Reset()
    {
        m_PointingArrow.Live?.Active = false;
        m_CurrentDurationTime = 0;
        m_StartAnimation = true;
        m_NextInactivityPrompt = Time.Now + InactivityDelay;
    }

    public override void StartAnimation()
    {
        Reset();
        m_NextInactivityPrompt = Time.Now;
        m_StartAnimation = true;
        Locate();
    }

    public override void StopAnimation()
    {
        Reset();
        m_NextInactivityPrompt = Time.Now;
        m_StartAnimation = false;
    }

    public virtual void SetMaxAngle(float newAngle) =>
        m_MaxAngle = InterpolationAnimation.GetUniversalAngle(newAngle) is var angle && angle == 0 ? 360 : angle;

    void Locate()
    {
        Transform.LocalPosition = default;
        (int Anchor, float Turn, Vector3 Way)? place = (int)MathF.Round(m_MaxAngle) switch
        {
            90 => (0, 90, new Vector3(-1, 0)),
            180 => (1, m_StartingRotation.Z, new Vector3(0, 1)),
            270 => (2, -90, new Vector3(1, 0)),
            330 => (3, -145.5f, new Vector3(0, -1)),
            360 => (4, 180, new Vector3(0, -1)),
            _ => null,
        };
        if (place is not { } found || found.Anchor >= m_AnglePositions.Length || m_AnglePositions[found.Anchor] == null)
            return;
        Transform.LocalPosition = m_AnglePositions[found.Anchor].Position;
        Transform.LocalEuler = new Vector3(0, 0, found.Turn);
        m_AnimationVector = found.Way;
    }
}
