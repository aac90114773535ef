/*
 * Paints bands of colour into rising slush by drawing short lines on a canvas from where a moving
 * brush was to where it is now. SetMixtureRatio drives the brush: it works out the sweep, moves
 * the target, then tries a stroke. The stroke takes the colour UpdateLiquidTop last gave the
 * canvas, a blend towards the one set by SetNextColor. UpdateLiquid clips the painting at the
 * surface. Once IsFilling is false the brush rests and the top hears no more ratios.
 */
using Corvel.Colors;

namespace Corvel.QZB;

/// <summary>Slush that is painted while it rises: a brush sweeps over its surface, so each colour leaves its own band.</summary>
public class SlushMixture : DynamicLiquidMixture
{
    public const float DRAW_TIME_SKIP = 0.01f;
    const float LeastSeen = 0.05f;

    public SlushCanvas? m_SlushCanvas;
    public Transform? m_MovingBrushTarget;
    public float m_AmplitudeXRatio = 0.96f;
    public float m_OmegaXRatio = 0.14f;
    public float m_AmplitudeY = 15;
    public float m_OmegaY = 4;
    public float m_MovingTargetYOffSet = -10;
    public float m_XAmplitudeBuffer = 1;
    /// <summary>
    /// Share of the blend per second: at 1.6 a new colour is reached after 1 / 1.6 = 0.625 seconds.
    /// </summary>
    public float m_ColorChangeSpeed = 1.6f;

    [Authored]
    SlushTopController? m_SlushTopController;

    float m_AmplitudeX;
    float m_OmegaX;
    float m_Angle;
    float m_DrawTimeSkip;
    float m_ColorChangeRatio;
    /// <summary>
    /// An offset from this object, not a world position; MoveTarget uses its X and Z and takes Y
    /// from the surface.
    /// </summary>
    Vector3 m_MovingBrushTargetInitialPosition;
    Vector2 m_MovingBrushLastPosition;
    /// <summary>
    /// White means that no colour has been set yet, so SetNextColor takes the next one without a
    /// blend.
    /// </summary>
    Color m_LiquidTopCurrentColor = Color.White;
    Color m_LiquidTopTargetColor = Color.White;

    public SlushTopController? SlushTopController => m_SlushTopController;

    public bool IsFilling { get; set; } = true;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_MovingBrushTarget != null)
            m_MovingBrushTargetInitialPosition = m_MovingBrushTarget.Position - Transform.Position; // the glass slides to its place later
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_SlushCanvas = null;
        m_MovingBrushTarget = null;
    }

    public override void Reset(float ratio)
    {
        if (ratio == 0)
            ClearCanvas();
        base.Reset(ratio);
    }

    /// <summary>The next colour is the first one again.</summary>
    protected virtual void ClearCanvas()
    {
        m_SlushCanvas.Live?.Clear();
        m_LiquidTopCurrentColor = m_LiquidTopTargetColor = Color.White;
    }

    // ---- colour ----

    /// <summary>The first colour counts at once, a later one blends in.</summary>
    public virtual void SetNextColor(Color color)
    {
        m_LiquidTopTargetColor = color;
        // A later blend starts at the brush's present colour, so a change halfway through a blend
        // does not jump.
        m_ColorChangeRatio = 0;
        if (m_LiquidTopCurrentColor == Color.White)
        {
            m_LiquidTopCurrentColor = color;
            m_SlushCanvas.Live?.BrushColor = color;
        }
        else if (m_SlushCanvas != null)
            m_LiquidTopCurrentColor = m_SlushCanvas.BrushColor;
    }

    protected override void UpdateLiquidTop(float ratio)
    {
        base.UpdateLiquidTop(ratio);
        m_ColorChangeRatio += m_ColorChangeSpeed * Time.Delta;
        var color = HSLUtility.AverageColor(m_LiquidTopCurrentColor, m_LiquidTopTargetColor, MathF.Min(1, m_ColorChangeRatio));
        m_SlushCanvas.Live?.BrushColor = color;
        if (IsFilling)
            m_SlushTopController.Live?.UpdateLiquidRatio(ratio, color);
    }

    protected override void UpdateLiquid()
    {
        base.UpdateLiquid();
        if (m_SlushCanvas?.Renderer is not { } painted)
            return;
        painted.Enabled = m_CurrentMixRatio >= LeastSeen;
        if (painted.Enabled)
            m_SlushCanvas.SetClippingTopPosition(GetTopAssetHeight());
    }

    // ---- the brush ----

    public override void SetMixtureRatio(float ratio)
    {
        base.SetMixtureRatio(ratio);
        if (m_MovingBrushTarget == null || !IsFilling)
            return;
        UpdateMovementVariables();
        MoveTarget();
        TryDraw();
    }

    protected virtual void UpdateMovementVariables()
    {
        m_AmplitudeX = m_AmplitudeXRatio * m_DistanceBetweenEdges * m_XAmplitudeBuffer;
        m_OmegaX = m_DistanceBetweenEdges * m_OmegaXRatio;
    }

    protected virtual void MoveTarget()
    {
        m_Angle += Time.Delta;
        // MathF.Abs turns the sine into bounces: with the default values the brush stays between
        // 10 below and 5 above the surface.
        m_MovingBrushTarget!.Position = new Vector3(
            Transform.Position.X + m_MovingBrushTargetInitialPosition.X + m_AmplitudeX * MathF.Cos(m_Angle * m_OmegaX),
            GetTopAssetHeight() + m_MovingTargetYOffSet + MathF.Abs(m_AmplitudeY * MathF.Sin(m_Angle * m_OmegaY)),
            Transform.Position.Z + m_MovingBrushTargetInitialPosition.Z
        );
    }

    protected virtual void TryDraw()
    {
        if (m_SlushCanvas is not { IsDestroyed: false, BrushTexture: not null } canvas)
            return;
        // With frames of 0.016 s a first stroke sets the wait to 0.01; the next call brings it to
        // -0.006 and draws nothing, and the one after draws and leaves 0.004.
        if (m_DrawTimeSkip > 0)
        {
            m_DrawTimeSkip -= Time.Delta;
            return;
        }
        var at = canvas.ToTexturePosition((Vector2)m_MovingBrushTarget!.Position, out bool inside);
        // Outside the canvas the last position is kept, so the next stroke inside joins on to it.
        if (!inside)
            return;
        m_DrawTimeSkip += DRAW_TIME_SKIP;
        // The first stroke starts where it ends, or a line would run in from the texture's zero
        // point.
        if (m_MovingBrushLastPosition == Vector2.Zero)
            m_MovingBrushLastPosition = at;
        canvas.RenderLine(m_MovingBrushLastPosition, at);
        m_MovingBrushLastPosition = at;
    }
}
