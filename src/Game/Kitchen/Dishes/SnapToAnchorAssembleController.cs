namespace Corvel.QZB;

/// <summary>A part that the child itself pushes home. It goes that way only, stays where it is let go, and snaps in at the end.</summary>
public class SnapToAnchorAssembleController : AssembleController
{
    protected Vector3 m_PreviousTouchPosition;

    protected override void StartAssembling() => NotifyObservers(eAssemblingEvent.ASSEMBLING);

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

    protected override float HeightFor(Vector3 finger)
    {
        float way = finger.Y - m_PreviousTouchPosition.Y;
        m_PreviousTouchPosition = finger;
        return Transform.Position.Y + (m_MoveDirection == eMoveDirection.UP ? MathF.Max(way, 0) : MathF.Min(way, 0));
    }
}
