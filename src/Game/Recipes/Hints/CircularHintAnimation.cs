using Corvel.QZB.Extensions;

namespace Corvel.QZB;

/// <summary>A ring that turns around a thing.</summary>
public class CircularHintAnimation : HintAnimation
{
    public SceneObject? m_HintPlane;
    public int m_NumberOfTurns = 2;
    public float m_FadeTime = 1;
    public bool m_Clockwise = true;
    float m_Angle;
    float m_DegPerSec = 1;
    Vector3 m_EulerAngle;
    bool m_IsFaded;

    public bool Clockwise
    {
        set => m_Clockwise = value;
    }

    protected override void OnStart() => m_DegPerSec = m_NumberOfTurns * 360 / m_AnimationDuration;

    public override void Reset()
    {
        base.Reset();
        m_Angle = 0;
    }

    public override void ShowItems()
    {
        base.ShowItems();
        m_HintPlane.Live?.Active = true;
    }

    public override void HideItems() => m_HintPlane.Live?.Active = false;

    public override void UpdateAnimation()
    {
        base.UpdateAnimation();
        if (m_HintPlane == null)
            return;
        float fadesFrom = m_AnimationDuration - m_FadeTime;
        if (m_AnimTimer < m_FadeTime)
            Fade(m_AnimTimer / m_FadeTime);
        else if (m_AnimTimer > fadesFrom)
            Fade(1 - (m_AnimTimer - fadesFrom) / m_FadeTime);
        else if (m_IsFaded)
        {
            Fade(1);
            m_IsFaded = false;
        }
        m_Angle += (m_Clockwise ? -1 : 1) * m_DegPerSec * Time.Delta;
        m_HintPlane.Transform.LocalEuler = m_EulerAngle with { Z = m_Angle };
    }

    void Fade(float alpha)
    {
        m_HintPlane!.ChangeShaderMainColorAlpha(alpha);
        m_IsFaded = true;
    }
}
