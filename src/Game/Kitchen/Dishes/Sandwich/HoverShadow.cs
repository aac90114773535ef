namespace Corvel.QZB;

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

    public void SetShadowAlpha(float alpha) => m_Renderer?.OwnMaterial?.Color = m_InitialColor.WithAlpha(alpha);

    protected override void OnLateFrame()
    {
        if (!m_Animate || m_MoveableObject == null)
            return;
        Transform.Position = m_InitialPosition;
        float part = (m_MoveableObject.Position - m_InitialPosition).Length / m_InitialPositionOffset;
        Transform.LocalScale = m_InitialScale * part;
        SetShadowAlpha(part <= SmallestPart ? 0 : m_InitialAlpha + (1 - part) * (1 - m_InitialAlpha));
    }
}
