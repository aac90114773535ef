namespace Corvel.QZB;

/// <summary>An arrow that goes along a line.</summary>
public class LunchboxLineHintArrow : HintAnimation
{
    public bool m_HorizontalLine = true;
    public bool m_DiagonalLine;
    public Transform? m_Arrow;
    public Transform? m_ArrowTail;
    public Transform? m_EndPosition;

    public override void ShowItems()
    {
        base.ShowItems();
        m_Arrow.Live?.Owner.Active = true;
    }

    public override void HideItems()
    {
        base.HideItems();
        DeactivateHint();
    }

    public void DeactivateHint() => m_Arrow.Live?.Owner.Active = false;

    public override void UpdateAnimation()
    {
        if (m_Arrow != null && m_EndPosition != null)
        {
            var way = m_EndPosition.LocalPosition * (m_AnimTimer / m_AnimationDuration);
            m_Arrow.LocalPosition = new Vector3(
                m_DiagonalLine || m_HorizontalLine ? way.X : 0,
                m_DiagonalLine || !m_HorizontalLine ? way.Y : 0
            );
        }
        base.UpdateAnimation();
    }
}
