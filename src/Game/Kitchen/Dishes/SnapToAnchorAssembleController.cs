namespace Corvel.QZB;

/// <summary>A part that the child itself pushes home; it goes one way only and snaps in at the end.</summary>
public class SnapToAnchorAssembleController : AssembleController
{
    static readonly object s_assembling = eAssemblingEvent.ASSEMBLING;
    protected Vector3 m_PreviousTouchPosition;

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

/// <summary>Lies under a lifted thing: darkens and shrinks as it comes down.</summary>
public class HoverShadow : Component
{
    public const float DEFAULT_ALPHA = 0.1f;
    const float SmallestPart = 0.1f;

    public Transform? m_MoveableObject;
    public float m_InitialAlpha = DEFAULT_ALPHA;
    Vector3 m_InitialPosition;
    Vector3 m_InitialScale;
    float m_InitialPositionOffset;
    Color m_InitialColor = Color.White;
    Renderer? m_Renderer;
    bool m_Animate;

    public bool Animate
    {
        set
        {
            m_InitialPosition = Transform.Position;
            m_Animate = value && m_MoveableObject != null && m_Renderer != null && m_InitialPositionOffset > 0;
        }
    }

    protected override void OnWake()
    {
        if (m_MoveableObject != null)
            m_InitialPositionOffset = (m_MoveableObject.Position - Transform.Position).Length;
        (m_InitialPosition, m_InitialScale, m_Renderer) = (Transform.Position, Transform.LocalScale, Get<Renderer>());
        if (m_Renderer?.OwnMaterial is not { } material)
            return;
        m_InitialColor = material.Color;
        SetShadowAlpha(0);
    }

    public void SetShadowAlpha(float alpha)
    {
        if (m_Renderer?.OwnMaterial is { } material)
            material.Color = m_InitialColor.WithAlpha(alpha);
    }

    protected override void OnLateFrame()
    {
        if (!m_Animate || m_MoveableObject == null)
            return;
        Transform.Position = m_InitialPosition;
        float part = (m_MoveableObject.Position - m_InitialPosition).Length / m_InitialPositionOffset;
        Transform.LocalScale = m_InitialScale * part;
        SetShadowAlpha(part <= SmallestPart ? 0 : Numbers.Clamp01(m_InitialAlpha + (1 - part) * (1 - m_InitialAlpha)));
    }
}

/// <summary>How the burger's top bun looks.</summary>
public class BurgerBun : Component
{
    [Authored]
    global::QZB.ColorRampSelector? _topBun;

    [Authored]
    CorvelSprite? _topBunDetails;

    public int BunColorRamp => _topBun == null ? 0 : _topBun.RampIndex;
    public CorvelSprite? TopBunDetails => _topBunDetails;
    public string? TopBunDetailsSpriteName =>
        _topBunDetails is { IsDestroyed: false, Enabled: true } details ? details.CurrentSprite : null;
}
