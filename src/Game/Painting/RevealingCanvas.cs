/*
 * Draws strokes with an outline and reports what they cover to an evaluation. A touch goes two
 * ways: the base class turns it into `RenderLine` calls, which paint the wide and the narrow pass,
 * while `UpdateCanvasEvaluation` tests the same movement against the checkpoints. What the
 * evaluation notifies is passed on to this canvas's own observers. Colours and brush scales are
 * kept in separate fields, because each pass overwrites the brush's own.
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
    /// <summary>
    /// With an outline this is a share of the outline's scale; without one it is a brush scale in
    /// its own right.
    /// </summary>
    protected float m_InlineBrushScale = BRUSH_DEFAULT_SCALE;
    protected float m_OutlineBrushScale = 1;
    Vector2? m_LastPosition;
    Vector3 m_LastTouchPosition;
    public float m_GameplayScale = 1;

    public CanvasEvaluation? Evaluation => m_Evaluation;
    public object? CurrentEvaluationCheckpointID { get; set; }

    /// <summary>All that one stroke may cross, this one among them.</summary>
    public RevealingCanvas[] PaintedTogether { private get; set; }
    /// <summary>
    /// Holds the latest touch event, even one that `OnTouchBegan` refused because the canvas is
    /// disabled.
    /// </summary>
    public TouchEvent SuccessfulTouchEvent { get; private set; }

    /// <summary>In any step but its own it is only a picture.</summary>
    public RevealingCanvas() => (PaintedTogether, IsEnabled) = ([this], false);

    protected override void OnWake()
    {
        // `Line` overwrites `BrushColor`, so the authored colour is saved here as the default for
        // both passes.
        m_InlineColor = BrushColor;
        m_OutlineColor = BrushColor;
        base.OnWake();
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The base class creates `TouchableComponent` in its `OnStart`, so that call has to come
        // first.
        TouchableComponent!.TouchHandler.IsBeside = IsBeside;
        m_Evaluation.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Evaluation.Live?.UnregisterObserver(this);
        m_Evaluation = null;
        m_Hint = null;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Observers of the canvas hear of progress this way without registering with the
        // evaluation; they receive it as the argument.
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

    /// <summary>
    /// Swaps the texture instead of painting, so the strokes themselves are not touched.
    /// </summary>
    public virtual void Fill() => Renderer?.OwnMaterial?.MainTexture = Texture.White;

    public void GenerateCheckpoints() => m_Evaluation.Live?.GenerateCheckpoints();

    /// <summary>
    /// Depends on `m_RenderOutline`, so set that first.
    /// </summary>
    public void SetBrushScale(float inlineScale, float outlineScale) =>
        (m_InlineBrushScale, m_OutlineBrushScale) = (
            m_RenderOutline ? inlineScale : ResizeBrushScale(inlineScale),
            ResizeBrushScale(outlineScale)
        );

    /// <summary>
    /// Keeps strokes equally wide on pictures of different size: a canvas of 512 whose longer side
    /// is 4 turns scale 0.5 into 64, at gameplay scale 1.
    /// </summary>
    protected virtual float ResizeBrushScale(float scale) =>
        Renderer == null
            ? scale
            : m_GameplayScale * CanvasSize * scale / MathF.Max(Renderer.Transform.LocalScale.X, Renderer.Transform.LocalScale.Y);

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
        // At a joint, the wide pass of the new segment paints over the narrow end of the one
        // before. That segment is drawn again from `start` back to its own start, with the narrow
        // brush still set.
        if (m_LastPosition is { } before)
            base.RenderLine(start, before); // the new edge covered it
        m_LastPosition = start;
    }

    /// <summary>Whether a finger is on none of these pictures.</summary>
    public static bool IsBeside(ReadOnlySpan<TouchableCanvas> pictures, TouchEvent evt)
    {
        var finger = TouchPoints.Of(evt);
        // Pictures whose renderer is missing or destroyed do not count, so with none left the
        // finger is beside.
        foreach (var canvas in pictures)
            if (canvas.Renderer is { IsDestroyed: false } picture && DropZones.IsIn(picture.Bounds, finger))
                return false;
        return true;
    }

    protected bool IsBeside(TouchEvent evt) => IsBeside(PaintedTogether, evt);

    public override bool OnTouchBegan(TouchEvent evt)
    {
        SuccessfulTouchEvent = evt;
        if (!IsEnabled)
            return false;
        // Must precede the base call, which may already stamp a dot; otherwise the new stroke
        // would be joined to the last one.
        m_LastPosition = null;
        base.OnTouchBegan(evt);
        // Set first, so that the test below covers just the point under the finger.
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
        // Tests the whole way since the last event, so checkpoints that a quick finger passes
        // between two frames are also reached.
        m_Evaluation.TestHits(m_LastTouchPosition, at, CurrentEvaluationCheckpointID, true);
        m_LastTouchPosition = at;
    }
}
