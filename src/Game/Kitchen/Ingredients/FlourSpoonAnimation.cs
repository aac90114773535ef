namespace Corvel.QZB;

/// <summary>The flour slides aside and turns as it falls.</summary>
public class FlourSpoonAnimation : SpoonAnimation
{
    public float m_XMovementPercentage = 0.25f;
    public float m_RotationStartPercentage = 0.18f;
    public float m_RotationEndPercentage = 0.28f;
    public float m_RotationAmount = 45;

    protected override void UpdateDrop()
    {
        float ratio = Advance(m_FadeType);
        var falling = m_Asset!.Transform;
        falling.Position = new Vector3(
            m_StartDropPosition.X + Numbers.Clamp01(ratio / m_XMovementPercentage) * (m_TargetPosition.X - m_StartDropPosition.X),
            m_StartDropPosition.Y + Numbers.Clamp01(ratio) * Fall,
            falling.Position.Z
        );
        if (ratio >= m_RotationStartPercentage && ratio <= m_RotationEndPercentage)
            falling.LocalEuler = new Vector3(
                0,
                0,
                (ratio - m_RotationStartPercentage) / (m_RotationEndPercentage - m_RotationStartPercentage) * m_RotationAmount
            );
        Fade(ratio);
        Arrive(m_PreStartTime);
    }
}
