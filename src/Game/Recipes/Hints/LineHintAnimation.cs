namespace Corvel.QZB;

/// <summary>A line that grows towards its end.</summary>
public class LineHintAnimation : HintAnimation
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

    public override void HideItems() => m_Arrow.Live?.Owner.Active = false;

    public override void UpdateAnimation()
    {
        base.UpdateAnimation();
        if (m_Arrow == null || m_ArrowTail == null || m_EndPosition == null || m_ArrowTail.Parent is not { } tail)
            return;
        float p = m_AnimTimer / m_AnimationDuration;
        float q = 1 - p;
        var end = m_EndPosition.LocalPosition;
        bool across = m_DiagonalLine || m_HorizontalLine;
        bool up = m_DiagonalLine || !m_HorizontalLine;
        tail.LocalScale = m_DiagonalLine ? Vector3.One : new Vector3(across ? p : 1, up ? p : 1, 1);
        if (m_ArrowTail.Get<Renderer>()?.OwnMaterial is { } material)
        {
            material.MainScale = new Vector2(across ? p : 1, up ? p : 1);
            material.MainOffset = new Vector2(across ? q : 0, up ? q : 0);
        }
        m_Arrow.LocalPosition = new Vector3(across ? p * end.X : 0, up ? p * end.Y : 0);
    }
}
