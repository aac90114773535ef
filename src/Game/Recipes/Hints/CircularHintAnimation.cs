using Corvel.QZB.Extensions;

namespace Corvel.QZB;

/// <summary>A ring that turns around a thing.</summary>
public class CircularHintAnimation : HintAnimation
{
    public SceneObject? m_HintPlane;
    public int m_NumberOfTurns = 2;
    public float m_FadeTime = 1;
    public bool m_Clockwise = true;

    public bool Clockwise
    {
        set => m_Clockwise = value;
    }

    public override void ShowItems() => m_HintPlane.Live?.Active = true;

    public override void HideItems() => m_HintPlane.Live?.Active = false;

    public override void UpdateAnimation()
    {
        if (m_HintPlane == null)
            return;
        m_HintPlane.ChangeShaderMainColorAlpha(Numbers.Clamp01(MathF.Min(m_AnimTimer, m_AnimationDuration - m_AnimTimer) / m_FadeTime));
        float turned = 360 * m_NumberOfTurns * m_AnimTimer / m_AnimationDuration;
        m_HintPlane.Transform.LocalEuler = new Vector3(0, 0, m_Clockwise ? -turned : turned);
    }
}
