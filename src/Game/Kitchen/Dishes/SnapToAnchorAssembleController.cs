namespace Corvel.QZB;

/// <summary>
/// A part that the child itself pushes home; under the finger it goes one way only and snaps in at the end. Let go nearer to its place,
/// or only tapped, it goes on by itself, else it returns.
/// </summary>
public class SnapToAnchorAssembleController : AssembleController
{
    const float SnapTime = 0.1f;
    static readonly object s_assembling = eAssemblingEvent.ASSEMBLING;
    static readonly object s_released = eAssemblingEvent.RELEASED;
    protected Vector3 m_PreviousTouchPosition;
    Tween? _glide;

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchableObject!.IsDraggable = false; // it moves itself
    }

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
        _glide?.Kill();
        m_PreviousTouchPosition = position;
    }

    protected override void OnTouchEnded(Vector3 position)
    {
        if (IsGliding)
            return;
        if (m_MoveType != eMoveType.DRAG || IsAssembled || m_TopLayerAssembledAnchor == null || m_TopLayerSeparatedAnchor == null)
        {
            base.OnTouchEnded(position);
            return;
        }
        float start = m_TopLayerSeparatedAnchor.Transform.Position.Y;
        float end = m_TopLayerAssembledAnchor.Transform.Position.Y;
        float here = Transform.Position.Y;
        if (m_TouchableObject!.IsTapped || MathF.Abs(here - end) < MathF.Abs(here - start))
            PushHome();
        else
            Glide(start, OnReturned);
    }

    /// <summary>Without a finger: it goes the rest of its way by itself.</summary>
    public void PushHome()
    {
        if (IsAssembled || m_TopLayerAssembledAnchor == null)
            return;
        if (!m_IsAssembling)
        {
            m_IsAssembling = true;
            StartAssembling();
        }
        Glide(m_TopLayerAssembledAnchor.Transform.Position.Y, OnAssemblingCompleted);
    }

    bool IsGliding => _glide is { IsActive: true };

    void Glide(float height, Action done, float seconds = Moves.HomeTime, Ease ease = Ease.InOutQuad)
    {
        _glide?.Kill();
        _glide = Tweens.MoveY(Transform, height, seconds).Ease(ease).OnUpdate(OnAssemblingUpdate).Done(done);
    }

    protected virtual void OnReturned()
    {
        m_IsAssembling = false;
        NotifyObservers(s_released);
    }

    public override void Reset()
    {
        _glide?.Kill();
        base.Reset();
    }

    protected override void OnTouchMoved(Vector3 position)
    {
        if (
            IsGliding
            || m_MoveType != eMoveType.DRAG
            || IsAssembled
            || m_TopLayerAssembledAnchor == null
            || m_TopLayerSeparatedAnchor == null
        )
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
            Glide(end, OnAssemblingCompleted, SnapTime, Ease.OutQuad);
            return;
        }
        if (up ? to >= start : to <= start)
            SetPositionY(to);
        OnAssemblingUpdate();
    }
}
