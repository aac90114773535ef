/*
 * Touch canvases for icing and sprinkles. RevealingCanvas paints a stroke as an outline with an
 * inner line over it, has a CanvasEvaluation test the finger's path, and passes that evaluation's
 * notices on to its own observers. Its two custom variants show a finished layer in Fill, at once
 * or faded in by OnFrame, and hide it again in Clear. SprinklesCanvas goes its own way: it stamps
 * single points a minimum distance apart, and its Initialize has to be called to take over the
 * icing's texture.
 */
using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;
using Corvel.QZB.Steps.Revealing;

namespace Corvel.QZB;

/// <summary>Each stroke is painted twice, wide and narrow, so that it has an edge; and it counts what is covered.</summary>
public class RevealingCanvas : TouchableCanvas
{
    public const float BRUSH_DEFAULT_SCALE = 0.5f;

    public bool m_RenderOutline = true;
    public CanvasEvaluation? m_Evaluation;
    public RevealCanvasHint? m_Hint;
    protected Color m_InlineColor;
    protected Color m_OutlineColor;
    protected float m_InlineBrushScale = BRUSH_DEFAULT_SCALE;
    protected float m_OutlineBrushScale = 1;
    /// <summary>
    /// Start of the segment drawn before, in the canvas's own coordinates. OnTouchBegan sets it to
    /// null, so that a new stroke is not joined to the last one.
    /// </summary>
    Vector2? m_LastPosition;
    /// <summary>
    /// Where the last hit test ended, as given by TouchPoints.Of; not to be mixed with
    /// m_LastPosition, which holds what RenderLine was given.
    /// </summary>
    Vector3 m_LastTouchPosition;
    public float m_GameplayScale = 1;

    public CanvasEvaluation? Evaluation => m_Evaluation;
    public object? CurrentEvaluationCheckpointID { get; set; }
    public TouchEvent SuccessfulTouchEvent { get; private set; }

    protected override void OnWake()
    {
        // Both start as the brush colour, so until SetColors is called the edge and the inside
        // look the same.
        m_InlineColor = BrushColor;
        m_OutlineColor = BrushColor;
        base.OnWake();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_Evaluation.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Has to come before m_Evaluation is cleared, or there would be nothing left to unregister
        // from.
        m_Evaluation.Live?.UnregisterObserver(this);
        m_Evaluation = null;
        m_Hint = null;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Only notices of its own evaluation are passed on, and observers get the evaluation
        // itself as the argument in place of the one that came in.
        if (m_Evaluation != null && ReferenceEquals(subject, m_Evaluation))
            NotifyObservers(m_Evaluation);
    }

    public virtual void StartHint() => m_Hint.Live?.IsActive = true;

    public virtual void StopHint() => m_Hint.Live?.IsActive = false;

    public virtual void SetColors(Color inlineColor, Color outlineColor)
    {
        m_InlineColor = inlineColor;
        m_OutlineColor = outlineColor;
    }

    public virtual void Fill()
    {
        // Swaps the texture on the material and paints nothing into Picture, so the strokes are
        // hidden rather than overwritten.
        if (Renderer?.OwnMaterial is { } material)
            material.MainTexture = Texture.White;
    }

    public void GenerateCheckpoints() => m_Evaluation.Live?.GenerateCheckpoints();

    /// <summary>
    /// With an outline the inline scale stays a plain share, because RenderLine multiplies it by
    /// the outline's: an outline of 0.4 and a share of 0.5 draw the inside at 0.2. Without one it
    /// is used alone and must be resized here, so m_RenderOutline has to be set before this call.
    /// </summary>
    public void SetBrushScale(float inlineScale, float outlineScale) =>
        (m_InlineBrushScale, m_OutlineBrushScale) = (
            m_RenderOutline ? inlineScale : ResizeBrushScale(inlineScale),
            ResizeBrushScale(outlineScale)
        );

    /// <summary>
    /// The longer side of the object divides, so a larger object gets a smaller brush: a canvas
    /// size of 512, a scale of 0.5 and sides of 256 and 128 give 1. Without a renderer the scale is
    /// returned as it came.
    /// </summary>
    protected virtual float ResizeBrushScale(float scale) =>
        Renderer == null
            ? scale
            : m_GameplayScale * CanvasSize * scale / MathF.Max(Renderer.Transform.LocalScale.X, Renderer.Transform.LocalScale.Y);

    /// <summary>
    /// Calls the base, since the override would draw both lines again and call itself without end.
    /// The brush keeps the colour and scale set here after the call.
    /// </summary>
    void Line(Color color, float scale, Vector2 start, Vector2 end)
    {
        BrushColor = color;
        BrushScale = scale;
        base.RenderLine(start, end);
    }

    public override void RenderLine(Vector2 start, Vector2 end)
    {
        if (!m_RenderOutline)
        {
            Line(m_InlineColor, m_InlineBrushScale, start, end);
            return;
        }
        Line(m_OutlineColor, m_OutlineBrushScale, start, end);
        Line(m_InlineColor, m_OutlineBrushScale * m_InlineBrushScale, start, end);
        // The brush still has the inline colour and scale from the call above, so this redraws the
        // inside of the previous segment. For A to B and then B to C, start is B and before is A.
        if (m_LastPosition is { } before)
            base.RenderLine(start, before); // the new edge covered it
        m_LastPosition = start;
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        SuccessfulTouchEvent = evt;
        if (!IsEnabled)
            return false;
        m_LastPosition = null;
        base.OnTouchBegan(evt);
        // Set before the first test, which so covers just the touched point and not a line from
        // the end of the previous stroke.
        m_LastTouchPosition = TouchPoints.Of(evt);
        UpdateCanvasEvaluation(evt.Position);
        return true;
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        SuccessfulTouchEvent = evt;
        base.OnTouchMoved(evt);
        UpdateCanvasEvaluation(evt.Position);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        SuccessfulTouchEvent = evt;
        base.OnTouchEnded(evt);
    }

    protected virtual void UpdateCanvasEvaluation(Vector2 screenPosition)
    {
        if (m_Evaluation == null)
            return;
        var at = TouchPoints.Of(new TouchEvent { Position = screenPosition });
        // The test gets the way since the last call and not only the new point, so a fast finger
        // does not jump over what lies between.
        m_Evaluation.TestHits(m_LastTouchPosition, at, CurrentEvaluationCheckpointID, true);
        m_LastTouchPosition = at;
    }
}

/// <summary>Ices in the colour that was used most when the child has done enough.</summary>
public class CustomIcingCanvas : RevealingCanvas
{
    /// <summary>While a finger ices, no button shall be in its way.</summary>
    public static bool DisableUI { get; private set; }

    /// <summary>
    /// DisableUI is shared by all icing canvases and outlives each of them, so it is hooked to the
    /// reset of statics.
    /// </summary>
    static CustomIcingCanvas() => Statics.OnReset(() => DisableUI = false);

    public bool m_AutoFillMostUsedColor = true;
    public bool m_FadeInAutoFill;
    public bool m_ResizeColliderToScreen = true;
    public Renderer? m_AutoFillCanvas;
    public float m_FadeInSpeed = 2;
    public BoxShape? m_CanvasCollider;
    bool m_IsFadingIn;

    public Renderer? AutoFillCanvas => m_AutoFillCanvas;

    protected override void OnWake()
    {
        base.OnWake();
        ShowFill(false);
        if (m_CanvasCollider == null)
            m_CanvasCollider = Get<BoxShape>();
        if (!m_ResizeColliderToScreen || m_CanvasCollider == null)
            return;
        // The collider's size is multiplied by the world scale, so it is divided by it first: at a
        // scale of 2, a window 1000 wide needs a size of 500.
        var scale = Transform.WorldScale;
        m_CanvasCollider.Size = new Vector3(Window.Width / scale.X, Window.Height / scale.Y, m_CanvasCollider.Size.Z / scale.Z);
    }

    void ShowFill(bool visible) => m_AutoFillCanvas.Live?.Enabled = visible;

    /// <summary>
    /// The assignment yields true, so the result is the base's own; a refused touch does not reach
    /// it and leaves DisableUI as it was.
    /// </summary>
    public override bool OnTouchBegan(TouchEvent evt) => base.OnTouchBegan(evt) && (DisableUI = true);

    public override void OnTouchEnded(TouchEvent evt)
    {
        DisableUI = false;
        base.OnTouchEnded(evt);
    }

    public override void Clear(Color color)
    {
        base.Clear(color);
        // Without this, OnFrame would go on raising the alpha of a layer that is no longer shown.
        m_IsFadingIn = false;
        ShowFill(false);
    }

    public override void Fill()
    {
        if (m_AutoFillCanvas == null || m_AutoFillCanvas.OwnMaterial is not { } layer)
            return;
        // Takes the brush colour if the automatic choice is off, else the palette entry for the
        // name the evaluation gives. A name that is not in GAME_COLORS leaves the layer in the
        // colour it had.
        if (!m_AutoFillMostUsedColor)
            layer.Color = BrushColor;
        else if (m_Evaluation?.GetHighestPointValue() is not string { Length: > 0 } colour)
            layer.Color = m_InlineColor; // not touched yet: the colour in hand
        else if (GameConstants.GAME_COLORS.TryGetValue(colour, out var palette))
            layer.Color = palette.m_ColourBase;
        // The alpha goes to 0 before the layer is shown, or the full colour would flash up for a
        // frame.
        if (m_FadeInAutoFill)
        {
            layer.Color = layer.Color.WithAlpha(0);
            m_IsFadingIn = true;
        }
        ShowFill(true);
    }

    protected override void OnFrame()
    {
        // The layer's own alpha is the progress, so no timer is kept: at a speed of 2 the fade
        // takes half a second.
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

/// <summary>Grains lie a little apart, however slowly the finger goes.</summary>
public class SprinklesCanvas : TouchableCanvas
{
    public const float TOUCH_THRESHOLD = 10;

    public float m_TouchThreshold = TOUCH_THRESHOLD;
    public float m_GameplayScale = 1;
    public bool m_EnabledOnLowEndDevices = true;
    public bool m_HideHintOnTouch = true;
    public bool m_ShowHintOnTouchEnd;
    public RevealCanvasHint? m_Hint;
    public RevealingCanvas? m_RevealingCanvas;
    float m_DistanceSinceLastRender;

    public RevealCanvasHint? Hint => m_Hint;
    public bool AllowDrag { get; set; } = true;

    protected override void OnStart()
    {
        base.OnStart();
        if (!m_EnabledOnLowEndDevices && CustomHardwareManager.Instance.IsLowEndDevice())
            Owner.Active = false;
    }

    public void StartHint() => m_Hint.Live?.IsActive = true;

    public void StopHint() => m_Hint.Live?.IsActive = false;

    public void SetPixelPerfectBrushScale(float brushScale)
    {
        if (Renderer == null || Picture is not { } picture)
            return;
        var size = Renderer.Bounds.Size;
        // Turns a size on the surface into one on the picture: 512 pixels across a longer side of
        // 256 units make a brushScale of 1 into 2.
        BrushScale = m_GameplayScale * picture.Width / MathF.Max(size.X, size.Y) * brushScale;
    }

    public virtual void Initialize()
    {
        // Takes the texture and scale as they are now; if the icing gets another texture later,
        // this has to be called again.
        if (m_RevealingCanvas?.Renderer?.SharedMaterial is { } icing)
            SetIcingTexture(icing.MainTexture, icing.MainScale);
    }

    public virtual void SetIcingTexture(Texture? texture, Vector2 textureScale)
    {
        if (Renderer?.OwnMaterial is { } material)
        {
            material.SetTexture("_IcingTex", texture);
            material.SetTextureScale("_IcingTex", textureScale);
        }
        m_Hint.Live?.SetTexture(texture, textureScale);
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!IsEnabled)
            return false;
        if (m_HideHintOnTouch)
            StopHint();
        m_DistanceSinceLastRender = 0;
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        // A finger whose id lies beyond the array has no stored position to measure from, so its
        // moves are dropped.
        if (!AllowDrag || evt.FingerId >= LastCanvasPositions.Length)
            return;
        var at = ToTexturePosition((Vector3)evt.Position, Camera, out bool isInside, evt.FingerId);
        if (isInside)
        {
            // The ways of several moves add up, so a slow finger gets its grains too. With a
            // threshold of 10, moves of 4 give 4, 8 and 12: the third stamps a grain, as a line
            // from a point to itself, and the sum starts again at 0.
            m_DistanceSinceLastRender += Vector2.Distance(at, LastCanvasPositions[evt.FingerId]);
            if (m_DistanceSinceLastRender > m_TouchThreshold)
            {
                RenderLine(at, at);
                m_DistanceSinceLastRender = 0;
            }
            LastCanvasPositions[evt.FingerId] = at;
        }
        TellMoved();
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        if (m_ShowHintOnTouchEnd)
            StartHint();
    }
}

/// <summary>On custom icing the finished layer is the mask: all that will be iced may be sprinkled.</summary>
public class CustomSprinklesCanvas : SprinklesCanvas
{
    public override void Initialize()
    {
        // Does not fall back on the base: with another kind of canvas, or no layer material, the
        // texture stays as it was.
        if (m_RevealingCanvas is CustomIcingCanvas { AutoFillCanvas.SharedMaterial: { } layer })
            SetIcingTexture(layer.MainTexture, layer.MainScale);
    }
}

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
    /// <summary>
    /// Gates the painting and the evaluation alike, so that nothing counts as covered which was not
    /// painted.
    /// </summary>
    bool IsPainting => !_revealWhenToolHeld || IsToolHeld;

    /// <summary>Only what fades in ends at some time.</summary>
    public bool TellsWhenFilled => m_FadeInAutoFill && m_AutoFillCanvas != null;

    protected override void OnWake()
    {
        base.OnWake();
        IsAutoFillCanvasEnbled = false;
    }

    /// <summary>Filled once, it showed no strokes any more.</summary>
    public override void Clear(Color color)
    {
        base.Clear(color);
        m_IsFadingIn = false;
        IsAutoFillCanvasEnbled = false;
        // A finished fade has put Texture.White on the material, so the picture with the strokes
        // has to be set again.
        if (Renderer?.OwnMaterial is { } painted && Picture is { } strokes)
            painted.MainTexture = strokes;
    }

    public override void Fill()
    {
        if (m_AutoFillCanvas == null)
            return;
        if (m_FadeInAutoFill)
        {
            SetAlphaOfAutoFill(0);
            m_IsFadingIn = true;
        }
        // Without a fade the layer is simply there from now on, and CanvasCompleted is not sent.
        IsAutoFillCanvasEnbled = true;
    }

    protected override void OnFrame()
    {
        if (m_IsFadingIn && m_AutoFillCanvas?.SharedMaterial is { } layer)
            SetAlphaOfAutoFill(layer.Color.A + Time.Delta * m_FadeInSpeed);
    }

    public void SetAlphaOfAutoFill(float alpha)
    {
        if (m_AutoFillCanvas?.SharedMaterial is { } layer)
            layer.Color = layer.Color.WithAlpha(MathF.Min(1, alpha));
        // An alpha of 1 set from outside while no fade runs only changes the layer; the ending
        // below belongs to the fade.
        if (alpha < 1 || !m_IsFadingIn)
            return;
        // The flag falls first, so the ending runs once for each fade. The canvas turns white
        // before the layer over it is hidden, so no strokes show through, and observers are told
        // last, when the final look is in place.
        m_IsFadingIn = false;
        if (Renderer?.SharedMaterial is { } painted)
            painted.MainTexture = Texture.White;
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
