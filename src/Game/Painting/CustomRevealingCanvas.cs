/*
 * Covers the painted surface with a second renderer, the finished layer, when `Fill` is called.
 * The layer appears at once, or it fades in: `Fill` starts the fade, `OnFrame` advances it, and
 * `SetAlphaOfAutoFill` ends it by whitening the painted surface, hiding the layer and notifying
 * observers. Strokes and their evaluation can also be held back until a tool is held.
 */
namespace Corvel.QZB;

/// <summary>Fades over to the finished surface.</summary>
public class CustomRevealingCanvas : RevealingCanvas
{
    public const string CanvasCompleted = "CanvasCompleted";

    public bool m_FadeInAutoFill;
    public float m_FadeInSpeed = 2;
    public Renderer? m_AutoFillCanvas;

    [Authored]
    bool _revealWhenToolHeld;

    bool m_IsFadingIn;

    public Renderer? AutoFillCanvas => m_AutoFillCanvas;
    public bool IsAutoFillCanvasEnbled
    {
        get => m_AutoFillCanvas is { IsDestroyed: false, Enabled: true };
        set { m_AutoFillCanvas.Live?.Enabled = value; }
    }
    public bool IsToolHeld { get; set; }
    bool IsPainting => !_revealWhenToolHeld || IsToolHeld;

    /// <summary>Whether it will notify `CanvasCompleted`: only a layer that fades in does.</summary>
    public bool TellsWhenFilled => m_FadeInAutoFill && m_AutoFillCanvas != null;

    protected override void OnWake()
    {
        base.OnWake();
        IsAutoFillCanvasEnbled = false;
    }

    /// <summary>Brings back the picture of the strokes, which `Fill` has replaced.</summary>
    public override void Clear(Color color)
    {
        base.Clear(color);
        // Breaks off a running fade, so `CanvasCompleted` is not sent for it.
        m_IsFadingIn = false;
        IsAutoFillCanvasEnbled = false;
        if (Renderer?.OwnMaterial is { } painted && Picture is { } strokes)
            painted.MainTexture = strokes;
    }

    public override void Fill()
    {
        if (m_AutoFillCanvas == null)
            return;
        if (m_FadeInAutoFill)
        {
            // Comes before the layer is enabled, so that it does not flash up at its old alpha.
            SetAlphaOfAutoFill(0);
            m_IsFadingIn = true;
        }
        IsAutoFillCanvasEnbled = true;
    }

    protected override void OnFrame()
    {
        // The material's alpha is itself the progress; at speed 2 a fade takes about half a
        // second.
        if (m_IsFadingIn && m_AutoFillCanvas?.SharedMaterial is { } layer)
            SetAlphaOfAutoFill(layer.Color.A + Time.Delta * m_FadeInSpeed);
    }

    public void SetAlphaOfAutoFill(float alpha)
    {
        if (m_AutoFillCanvas?.SharedMaterial is { } layer)
            layer.Color = layer.Color.WithAlpha(MathF.Min(1, alpha));
        // Reaching 1 completes the picture only during a fade; at other times this merely sets the
        // alpha.
        if (alpha < 1 || !m_IsFadingIn)
            return;
        m_IsFadingIn = false;
        Renderer?.SharedMaterial?.MainTexture = Texture.White;
        IsAutoFillCanvasEnbled = false;
        NotifyObservers(CanvasCompleted);
    }

    public override void RenderLine(Vector2 start, Vector2 end)
    {
        if (IsPainting)
            base.RenderLine(start, end);
    }

    protected override void UpdateCanvasEvaluation(Vector2 screenPosition)
    {
        if (IsPainting)
            base.UpdateCanvasEvaluation(screenPosition);
    }
}
