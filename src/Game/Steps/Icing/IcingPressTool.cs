namespace Corvel.QZB;

/// <summary>Its plunger goes in while the child squeezes, and comes back by itself.</summary>
public class IcingPressTool : IcingTool
{
    public Transform? m_ObjectToMove;
    public Transform? m_PressedPosition;
    public Transform? m_UnpressedPosition;
    public float m_AnimationPressSpeed = 1;
    public float m_AnimationUnpressSpeed = 4;
    bool m_Pressing = true;
    float m_AnimationRatio;

    public override void OnTouchMoved(TouchEvent evt)
    {
        SetToolPosition(evt);
        PlayAnimation();
    }

    protected virtual void PlayAnimation()
    {
        m_AnimationRatio += m_Pressing ? m_AnimationPressSpeed * Time.Delta : -m_AnimationUnpressSpeed * Time.Delta;
        if (m_AnimationRatio is >= 1 or <= 0)
            m_Pressing = m_AnimationRatio <= 0;
        if (m_ObjectToMove != null && m_PressedPosition != null && m_UnpressedPosition != null)
            m_ObjectToMove.Position = Vector3.Lerp(
                m_UnpressedPosition.Position,
                m_PressedPosition.Position,
                Numbers.Clamp01(m_AnimationRatio)
            );
    }
}
