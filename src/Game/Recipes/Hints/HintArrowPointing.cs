/*
 * Rocks an arrow beside a mark of a dial, on the timing that HintAnimation takes from Help.
 * SetMaxAngle picks the mark, and StartAnimation then puts the object there and chooses the way it
 * rocks, so the angle must be set first. While the hand rests, ShowItems, UpdateAnimation and
 * HideItems show, move and hide the arrow.
 */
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
    Vector3 m_StartingRotation;
    Vector3 m_AnimationVector;

    protected override float FirstWait => 0;
    /// <summary>
    /// Replaces m_AnimationDuration here; with the 5 seconds between showings, 9 seconds of rest
    /// fall 9 % 8 = 1 second into the second showing.
    /// </summary>
    protected override float ShownTime => MAX_ANIMATION_DURATION;

    protected override void OnStart() => m_StartingRotation = Transform.LocalEuler;

    public override void ShowItems() => m_PointingArrow.Live?.Active = true;

    public override void HideItems() => m_PointingArrow.Live?.Active = false;

    public override void UpdateAnimation() => UpdateArrow();

    public virtual void UpdateArrow() =>
        m_PointingArrow.Live?.Transform.Position += m_AnimationVector * (SIN_SCALE * MathF.Sin(m_AnimTimer * SIN_SPEED * MathF.PI));

    public override void StartAnimation()
    {
        base.StartAnimation();
        Locate();
    }

    /// <summary>
    /// A result of 0 is kept as 360, since Locate knows no 0.
    /// </summary>
    public virtual void SetMaxAngle(float newAngle) =>
        m_MaxAngle = InterpolationAnimation.GetUniversalAngle(newAngle) is var angle && angle == 0 ? 360 : angle;

    void Locate()
    {
        // Where the angle has no mark or the mark no anchor, the object stays at zero.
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
