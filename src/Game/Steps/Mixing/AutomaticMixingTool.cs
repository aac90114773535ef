namespace Corvel.QZB;

/// <summary>A powered one: each turn counts one and a half times.</summary>
public class AutomaticMixingTool : MixingTool
{
    public const float SPEED_MULTIPLIER = 1.5f;

    protected override void OnToolTouchMoved() => Stir(null);

    protected override void OnMixing(float deltaAngle, float deltaTime)
    {
        if (deltaTime <= 0)
            return;
        deltaAngle *= SPEED_MULTIPLIER;
        AddTotalAngle(MathF.Abs(deltaAngle));
        m_Mixture?.Mix(deltaAngle / deltaTime, deltaAngle, MixedRatio);
    }
}
