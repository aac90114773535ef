namespace Corvel.QZB;

/// <summary>Ices in the colour that was used most when the child has done enough.</summary>
public class CustomIcingCanvas : RevealingCanvas
{
    /// <summary>While a finger ices, no button shall be in its way. One that rests beside the dish ices nothing.</summary>
    public static bool DisableUI { get; private set; }

    public bool m_AutoFillMostUsedColor = true;
    public bool m_FadeInAutoFill;
    public bool m_ResizeColliderToScreen = true;
    public Renderer? m_AutoFillCanvas;
    public float m_FadeInSpeed = 2;
    public BoxShape? m_CanvasCollider;
    bool m_IsFadingIn;
    Color _plain;

    public Renderer? AutoFillCanvas => m_AutoFillCanvas;

    protected override void OnWake()
    {
        _plain = m_AutoFillCanvas?.SharedMaterial?.Color ?? Color.White;
        base.OnWake();
        ShowFill(false);
        if (m_CanvasCollider == null)
            m_CanvasCollider = Get<BoxShape>();
        if (!m_ResizeColliderToScreen || m_CanvasCollider == null)
            return;
        var scale = Transform.WorldScale;
        m_CanvasCollider.Size = new Vector3(Window.Width / scale.X, Window.Height / scale.Y, m_CanvasCollider.Size.Z / scale.Z);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        DisableUI = false; // the finger may still have been on it
    }

    void ShowFill(bool visible) => m_AutoFillCanvas.Live?.Enabled = visible;

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!base.OnTouchBegan(evt))
            return false;
        DisableUI |= !IsBeside(evt);
        return true;
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        base.OnTouchMoved(evt);
        DisableUI |= !IsBeside(evt);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        DisableUI = false;
        base.OnTouchEnded(evt);
    }

    public override void Clear(Color color)
    {
        base.Clear(color);
        m_IsFadingIn = false;
        ShowFill(false);
        if (m_AutoFillCanvas.Live?.OwnMaterial is { } layer)
            layer.Color = _plain;
    }

    public override void Fill()
    {
        if (m_AutoFillCanvas == null || m_AutoFillCanvas.OwnMaterial is not { } layer)
            return;
        if (!m_AutoFillMostUsedColor)
            layer.Color = BrushColor;
        else if (
            m_Evaluation?.GetHighestPointValue() is string { Length: > 0 } colour
            && GameConstants.GAME_COLORS.TryGetValue(colour, out var palette)
        )
            layer.Color = palette.m_ColourBase;
        if (m_FadeInAutoFill && layer.Color.A > 0) // what is clear until it is iced stays clear
        {
            layer.Color = layer.Color.WithAlpha(0);
            m_IsFadingIn = true;
        }
        ShowFill(true);
    }

    protected override void OnFrame()
    {
        if (m_IsFadingIn && m_AutoFillCanvas?.OwnMaterial is { } layer)
            SetAlphaOfAutoFill(layer.Color.A + Time.Delta * m_FadeInSpeed);
    }

    public void SetAlphaOfAutoFill(float alpha)
    {
        if (alpha >= 1)
        {
            alpha = 1;
            m_IsFadingIn = false;
        }
        if (m_AutoFillCanvas?.OwnMaterial is { } layer)
            layer.Color = layer.Color.WithAlpha(alpha);
    }
}
