namespace Corvel.QZB;

/// <summary>A part that the child itself pushes home. It goes that way only, stays where it is let go, and snaps in at the end.</summary>
public class SnapToAnchorAssembleController : AssembleController
{
    static readonly object s_assembling = eAssemblingEvent.ASSEMBLING;
    protected Vector3 m_PreviousTouchPosition;

    protected override void StartAssembling() => NotifyObservers(s_assembling);

    /// <summary>Bobbing may have left it beyond the place where it waits, and from there it would not move.</summary>
    public void ReturnToStart()
    {
        if (m_TopLayerSeparatedAnchor != null)
            Transform.Position = Transform.Position.WithY(m_TopLayerSeparatedAnchor.Transform.Position.Y);
    }

    protected override void OnTouchBegan(Vector3 position)
    {
        base.OnTouchBegan(position);
        m_PreviousTouchPosition = position;
    }

    protected override void OnTouchMoved(Vector3 position)
    {
        if (m_MoveType != eMoveType.DRAG || IsAssembled || m_TopLayerAssembledAnchor == null || m_TopLayerSeparatedAnchor == null)
            return;
        bool up = m_MoveDirection == eMoveDirection.UP;
        float way = position.Y - m_PreviousTouchPosition.Y;
        way = up ? MathF.Max(way, 0) : MathF.Min(way, 0);
        m_PreviousTouchPosition = position;
        if (!m_IsAssembling)
        {
            m_IsAssembling = true;
            StartAssembling();
        }
        float to = Transform.Position.Y + way;
        float end = m_TopLayerAssembledAnchor.Transform.Position.Y;
        float start = m_TopLayerSeparatedAnchor.Transform.Position.Y;
        if (up ? to >= end - m_DragSnapThreshold : to <= end + m_DragSnapThreshold)
        {
            SetPositionY(end);
            OnAssemblingCompleted();
            return;
        }
        if (up ? to >= start : to <= start)
            SetPositionY(to);
        OnAssemblingUpdate();
    }
}
