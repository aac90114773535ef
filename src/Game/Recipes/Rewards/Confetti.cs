namespace Corvel.QZB;

/// <summary>One falling piece.</summary>
public class Confetti : Component
{
    public bool m_UseRotation = true;
    float m_RotationVelocity;
    Vector3 m_PositionVelocity;
    public float RotationVelocity
    {
        get => m_RotationVelocity;
        set => m_RotationVelocity = value;
    }
    public Vector3 PositionVelocity
    {
        get => m_PositionVelocity;
        set => m_PositionVelocity = value;
    }

    internal Renderer? Painter;

    protected override void OnWake() => Painter = GetInChildren<Renderer>(true);
}
