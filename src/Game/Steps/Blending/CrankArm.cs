namespace Corvel.QZB;

/// <summary>Points from the crank's centre to the knob that the finger moves.</summary>
public class CrankArm : Component
{
    public Transform? m_Knob;

    protected override void OnLateFrame()
    {
        if (m_Knob != null && m_Knob.LocalPosition - Transform.LocalPosition is var way)
            Transform.LocalAngle = MathF.Atan2(way.Y, way.X) * Numbers.ToDegrees;
    }
}
