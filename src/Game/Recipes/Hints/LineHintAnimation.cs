namespace Corvel.QZB;

/// <summary>A line that grows towards its end.</summary>
public class LineHintAnimation : HintAnimation
{
    public bool m_HorizontalLine = true;
    public bool m_DiagonalLine;
    public Transform? m_Arrow;
    public Transform? m_ArrowTail;
    public Transform? m_EndPosition;

    bool IsAcross => m_DiagonalLine || m_HorizontalLine;
    bool IsUp => m_DiagonalLine || !m_HorizontalLine;

    public override void ShowItems() => m_Arrow.Live?.Owner.Active = true;

    public override void HideItems() => m_Arrow.Live?.Owner.Active = false;

    public override void UpdateAnimation()
    {
        if (m_Arrow == null || m_EndPosition == null)
            return;
        float share = m_AnimTimer / m_AnimationDuration;
        var way = Transform.ToLocal(m_EndPosition.Position) * share; // also to a place that stays while this moves
        m_Arrow.LocalPosition = new Vector3(IsAcross ? way.X : 0, IsUp ? way.Y : 0);
        if (m_ArrowTail.Live is { Parent: { } line } tail)
            Grow(line, tail, share);
    }

    void Grow(Transform line, Transform tail, float share)
    {
        line.LocalScale = m_DiagonalLine ? Vector3.One : new Vector3(IsAcross ? share : 1, IsUp ? share : 1, 1);
        if (tail.Get<Renderer>()?.OwnMaterial is not { } material)
            return;
        material.MainScale = new Vector2(IsAcross ? share : 1, IsUp ? share : 1);
        material.MainOffset = new Vector2(IsAcross ? 1 - share : 0, IsUp ? 1 - share : 0);
    }
}
