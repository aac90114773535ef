/*
 * Passes questions about painting progress on to an evaluation component, and can draw a second
 * canvas full by code to show the finished picture. `Initialize` prepares both: it sets up the
 * evaluation and clears the second canvas. `InitiateCanvasAutofill` then measures the painted
 * canvas, runs a zigzag of strokes over an area of that size, and fades the result in if the clear
 * colour was wholly transparent. Without a second canvas the autofill does nothing, while the
 * progress members still work.
 */
namespace Corvel.Gameplay.Drawing.Evaluation;

/// <summary>Follows the painting of one step, and can paint a second canvas completely to show the end.</summary>
public class CanvasProgressionHelper : Component
{
    const float FadeTime = 0.12f;
    /// <summary>
    /// Distance between steps as a share of the brush's width. Being below 1, it makes neighbouring
    /// strokes overlap.
    /// </summary>
    const float StrokeShare = 0.6f;

    /// <summary>True when it turned a corner.</summary>
    protected delegate bool IncrementPosition(ref Vector2 position);

    [Authored]
    Canvas? _autofillCanvas;

    protected CanvasEvaluation? CanvasEvaluation;
    public float DefaultAutofillCanvasTransparency;
    public float AutofillIncrement = 1;
    public float AutofillMaxWidth;
    public float AutofillMaxHeight;
    protected readonly List<Vector2> DrawingPoints = [];
    Tween? _fade;

    public Canvas? AutofillCanvas
    {
        get => _autofillCanvas;
        set => _autofillCanvas = value;
    }
    /// <summary>
    /// Looked up on first use and then kept. Members that read through here throw when the owner
    /// has no evaluation.
    /// </summary>
    public CanvasEvaluation Evaluation =>
        (CanvasEvaluation == null ? CanvasEvaluation = Get<CanvasEvaluation>() : CanvasEvaluation)
        ?? throw new InvalidOperationException($"{Owner.Name} has no canvas evaluation");
    public float Percentage => Evaluation.Percentage;
    public int CheckpointHitCount => Evaluation.HitCount;
    public Canvas? EvaluationCanvas => Evaluation.Canvas;

    public virtual void Initialize(Color defaultAutofillColor, float completionRatio, bool forceTestCheckpoints, bool generateCheckpoints)
    {
        (Evaluation.CompleteRatio, Evaluation.ForceTestHits) = (completionRatio, forceTestCheckpoints);
        if (generateCheckpoints)
            Evaluation.GenerateReadableTextureCheckpoints();
        // Kept for `InitiateCanvasAutofill`, which fades only when this alpha is 0.
        DefaultAutofillCanvasTransparency = defaultAutofillColor.A;
        if (_autofillCanvas == null)
            return;
        if (EvaluationCanvas is { IsDestroyed: false } painted)
            _autofillCanvas.ApplyCanvasProperties(painted);
        _autofillCanvas.Clear(defaultAutofillColor);
    }

    public virtual void Initialize(Color defaultAutofillColor, bool generateCheckpoints) =>
        Initialize(defaultAutofillColor, Evaluation.CompleteRatio, Evaluation.ForceTestHits, generateCheckpoints);

    public virtual Dictionary<object, float> GetPointValues() => Evaluation.GetPointValues();

    public virtual bool TestHits(Vector2 start, Vector2 end, object? pointID) => Evaluation.TestHits(start, end, pointID, true);

    public virtual bool ReverseHits(Vector2 start, Vector2 end, object? pointID) => Evaluation.ReverseHits(start, end, pointID);

    public virtual void SetHits(object? pointID) => Evaluation.SetHits(pointID);

    public void InitiateCanvasAutofill()
    {
        if (_autofillCanvas == null)
            return;
        InitializeAutofillValues();
        SimulateDrawing();
        if (DefaultAutofillCanvasTransparency != 0)
            return;
        // A second call during a fade would otherwise leave two tweens writing the same alpha.
        _fade?.Kill();
        SetRendererAlpha(0);
        _fade = Tweens.Value(0, 1, FadeTime, SetRendererAlpha, this);
    }

    protected virtual void InitializeAutofillValues()
    {
        var picture = EvaluationCanvas is not { IsDestroyed: false } painted
            ? null
            : painted.CanvasTexture ?? painted.CanvasCamera.Live?.RenderTexture;
        // With no picture to measure both sides are 0, and `FillCanvas` only stamps a dot at the
        // origin.
        AutofillMaxWidth = picture?.Width ?? 0;
        AutofillMaxHeight = picture?.Height ?? 0;
        // A brush 100 wide at scale 0.5 gives steps of 30. The floor of 1 keeps the loop in
        // `FillCanvas` advancing when the brush has no texture.
        AutofillIncrement = MathF.Max(1, _autofillCanvas!.BrushScale * (_autofillCanvas.BrushTexture?.Width ?? 0) * StrokeShare);
    }

    protected virtual void SimulateDrawing() => FillCanvas();

    /// <summary>Zigzags between a point that goes right, then up, and one that goes up, then right.</summary>
    protected void FillCanvas()
    {
        Vector2 last = default;
        Vector2 beforeLast = default;
        DrawingPoints.Clear();
        DrawingPoints.Add(last);
        _autofillCanvas!.RenderLine(last, last);
        IncrementPosition cursor = StepWidth;
        IncrementPosition other = StepHeight;
        // With steps of 10 on 30 by 20 the points are (0,0), (10,0), (0,10), (20,0), (0,20),
        // (30,0), (10,20), (30,10), (20,20) and (30,20), the far corner, where the loop ends.
        while (last.X < AutofillMaxWidth || last.Y < AutofillMaxHeight)
        {
            // The two points take turns, so the one to move now was last drawn one stroke before
            // `last`.
            var next = beforeLast;
            if (cursor(ref next))
                cursor = cursor == StepWidth ? StepHeight : StepWidth;
            _autofillCanvas.RenderLine(last, next);
            DrawingPoints.Add(next);
            beforeLast = last;
            last = next;
            (cursor, other) = (other, cursor);
        }
    }

    bool StepWidth(ref Vector2 position) => Step(ref position.X, ref position.Y, AutofillMaxWidth);

    bool StepHeight(ref Vector2 position) => Step(ref position.Y, ref position.X, AutofillMaxHeight);

    bool Step(ref float along, ref float across, float most)
    {
        along += AutofillIncrement;
        if (along <= most)
            return false;
        // Past the edge the point is held there and the step goes to the other axis: at (30, 0)
        // with a width of 30, a step of 10 leads to (30, 10).
        along = most;
        across += AutofillIncrement;
        return true;
    }

    void SetRendererAlpha(float alpha)
    {
        if (_autofillCanvas != null && _autofillCanvas.Renderer is { IsDestroyed: false, OwnMaterial: { } look })
            look.Color = look.Color with { A = alpha };
    }

    protected override void OnDestroyed() => _fade?.Kill();
}
