/*
 * Measures painting by a cloud of checkpoints spread over a surface. One of the Generate methods
 * lays the points out, from boxes, from a picture's opaque pixels or from renderers. TestHits and
 * ReverseHits then sample each piece of a stroke and mark or free the points within the brush,
 * while HitCount keeps the tally. UpdatePercentage turns that tally into progress and notifies
 * observers. Each point can also carry the ID of its painter, from which the shares are worked
 * out.
 */
namespace Corvel.Gameplay.Drawing.Evaluation;

/// <summary>How much of a surface has been painted, and with what.</summary>
public class CanvasEvaluation : Subject
{
    /// <summary>
    /// A squared distance: points within 6 units of each other count as the same place.
    /// </summary>
    public const float MinDistanceBetweenCheckpointsSqrMag = 36;
    const float GapReach = 100;
    const int GapTries = 40;

    /// <summary>
    /// The grid's spacing in world units. It must be above 0, or Grid would not come to an end.
    /// </summary>
    public float Interval = 10;
    public float HitPixelStep = 10;
    public float BrushWidthApproximation = 1;
    public Renderer? TextureRenderer;
    public string TextureName = "_MainTex";
    public bool IsGeneratePointsAtStart = true;
    protected List<BoxShape> Subdivisions = [];
    protected readonly List<CanvasEvaluationCheckpoint> Checkpoints = [];

    /// <summary>
    /// The share of points that counts as finished. At 0 or less, the next update reports the
    /// surface as complete.
    /// </summary>
    [Authored]
    float _completeRatio;

    [Authored]
    Canvas? _canvas;

    object _forcedEvaluationCheckpointPointID = "";

    public float Percentage { get; protected set; }
    public bool IsCompleted { get; protected set; }
    public float CompleteRatio
    {
        get => _completeRatio;
        set => _completeRatio = value;
    }
    public int HitCount { get; protected set; }
    public Canvas? Canvas
    {
        get => _canvas;
        set => _canvas = value;
    }
    public bool ForceTestHits { get; set; }
    public int CheckPointCount => Checkpoints.Count;
    public bool CheckpointsHaveBeenGenerated => Checkpoints.Count > 0;
    bool IsForced => _forcedEvaluationCheckpointPointID.ToString() is { Length: > 0 };

    /// <summary>
    /// While an ID is forced, present points are marked with it at once and new ones as they are
    /// added.
    /// </summary>
    public object? ForcedEvaluationCheckpointPointID
    {
        get => _forcedEvaluationCheckpointPointID;
        set
        {
            _forcedEvaluationCheckpointPointID = value ?? "";
            if (IsForced)
                foreach (var point in Checkpoints)
                    point.SetHit(_forcedEvaluationCheckpointPointID);
        }
    }

    protected override void OnStart()
    {
        if (IsGeneratePointsAtStart)
            GenerateReadableTextureCheckpoints();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Subdivisions = [];
        Checkpoints.Clear();
    }

    // ---- the points ----

    /// <summary>New ones are bare.</summary>
    void RemovePoints()
    {
        Checkpoints.Clear();
        (HitCount, Percentage, IsCompleted) = (0, 0, false);
    }

    void Add(CanvasEvaluationCheckpoint point)
    {
        if (IsForced)
            point.SetHit(_forcedEvaluationCheckpointPointID);
        Checkpoints.Add(point);
    }

    /// <summary>
    /// Runs column by column, both edges included: a box from 0 to 20 on each side at an interval
    /// of 10 gives nine points.
    /// </summary>
    IEnumerable<Vector2> Grid(Box bounds)
    {
        for (float x = bounds.Min.X; x <= bounds.Max.X; x += Interval)
        for (float y = bounds.Min.Y; y <= bounds.Max.Y; y += Interval)
            yield return new Vector2(x, y);
    }

    /// <summary>All over the boxes below this object.</summary>
    public virtual void GenerateCheckpoints()
    {
        // Boxes that overlap each contribute their own points, so shared areas weigh more.
        RemovePoints();
        Subdivisions = GetAllInChildren<BoxShape>();
        foreach (var box in Subdivisions)
        foreach (var at in Grid(box.Bounds))
            Add(CreateCheckpoint((Vector3)at));
    }

    public virtual void GenerateReadableTextureCheckpoints()
    {
        if (TextureRenderer != null)
            GenerateReadableTextureCheckpoints(TextureRenderer, TextureName, false, true);
    }

    /// <summary>Wherever a picture is not empty. Without deleting, the points that are there move to their new places and keep their paint.</summary>
    public virtual void GenerateReadableTextureCheckpoints(
        Renderer objectRenderer,
        string textureName,
        bool ignoreTiling,
        bool deleteOldPoints
    )
    {
        // Happens before the picture is looked at, so without a readable one the surface ends up
        // with no points.
        if (deleteOldPoints)
            RemovePoints();
        if (
            objectRenderer.SharedMaterial is not { } material
            || DrawingHelper.TextureToTexture2D(material.GetTexture(textureName)) is not { } picture
        )
            return;
        var scale = ignoreTiling ? Vector2.One : material.GetTextureScale(textureName);
        int valid = 0;
        // Counted after the deletion, so it is 0 whenever the old points were to go.
        int had = Checkpoints.Count;
        foreach (var at in Grid(objectRenderer.Bounds))
        {
            var pixel = DrawingHelper.WorldPositionToTexturePosition(
                (Vector3)at,
                CameraManager.Instance.MainCamera,
                out _,
                picture.Width,
                picture.Height,
                scale,
                objectRenderer
            );
            // The upper edge of the bounds can fall one past the last pixel: 512 in a picture 512
            // wide is read as 511.
            if (!IsValidTexturePixel((Color)picture[Math.Min((int)pixel.X, picture.Width - 1), Math.Min((int)pixel.Y, picture.Height - 1)]))
                continue;
            // Old points are reused in list order, not by nearness. With 100 of them and 120
            // places, 20 bare ones are added; with 80 places, the last 20 are dropped further
            // down.
            if (valid < had)
                Checkpoints[valid].Position = at;
            else
                Add(CreateCheckpoint((Vector3)at, pixel));
            valid++;
        }
        if (had == 0)
            return;
        if (valid < had)
            Checkpoints.RemoveRange(valid, had - valid);
        // Dropped points may have been painted, so the tally is counted afresh.
        HitCount = Checkpoints.Count(static point => point.IsHit);
        UpdatePercentage();
    }

    /// <summary>All over what is drawn below an object, nowhere twice.</summary>
    public virtual void GenerateDynamicCheckpoints(SceneObject source, int layer = -1)
    {
        RemovePoints();
        // A layer of -1 takes every renderer. At the usual interval of 10, one renderer's points
        // are too far apart to exclude each other, so the check thins out only where renderers
        // overlap. It compares with all points so far, which grows costly on large surfaces.
        foreach (var painter in source.GetAllInChildren<Renderer>())
            if (layer == -1 || painter.Owner.Layer == layer)
                foreach (var at in Grid(painter.Bounds))
                    if (!Checkpoints.Exists(p => (p.Position - at).SquaredLength <= MinDistanceBetweenCheckpointsSqrMag))
                        Add(CreateCheckpoint((Vector3)at));
    }

    protected virtual bool IsValidTexturePixel(Color pixel) => pixel.A > 0;

    /// <summary>
    /// The pixel is not used here but is at hand for overrides.
    /// </summary>
    protected virtual CanvasEvaluationCheckpoint CreateCheckpoint(Vector3 worldPosition, Vector2 textureCoord) => new(worldPosition);

    protected virtual CanvasEvaluationCheckpoint CreateCheckpoint(Vector3 worldPosition) => CreateCheckpoint(worldPosition, default);

    // ---- strokes ----

    protected virtual bool IsCheckpointAValidHit(CanvasEvaluationCheckpoint checkpoint) => true;

    /// <summary>
    /// Only measures the distance, whereas IsCheckpointHit goes through the point's own TestHit.
    /// </summary>
    protected virtual bool IsCheckpointInBrush(
        CanvasEvaluationCheckpoint checkpoint,
        Vector2 hitPosition,
        float squareMagnitudeBrushRadius
    ) => (checkpoint.Position - hitPosition).SquaredLength <= squareMagnitudeBrushRadius;

    protected virtual bool IsCheckpointHit(
        CanvasEvaluationCheckpoint checkpoint,
        Vector2 hitPosition,
        float squareMagnitudeBrushRadius,
        object? pointID
    ) => checkpoint.TestHit(hitPosition, squareMagnitudeBrushRadius, pointID);

    /// <summary>
    /// Squared so that distances need no root: a brush 40 wide at an approximation of 1 gives 20,
    /// thus 400.
    /// </summary>
    float SquaredRadius => CalculateBrushWidth() / 2 * BrushWidthApproximation is var r ? r * r : 0;

    /// <summary>
    /// A way of 25 at a step of 10 gives three samples, at 0, 8.3 and 16.7; the end is left to the
    /// next piece.
    /// </summary>
    int SamplesOf(Vector2 start, Vector2 end) => Math.Max(1, (int)MathF.Ceiling(Vector2.Distance(start, end) / MathF.Max(1, HitPixelStep)));

    public virtual bool TestHits(Vector2 start, Vector2 end, object? pointID, bool countHits)
    {
        // A finished surface takes no more paint unless ForceTestHits is set.
        if (IsCompleted && !ForceTestHits)
            return false;
        float radius = SquaredRadius;
        int samples = SamplesOf(start, end);
        bool isAnyHit = false;
        for (int i = 0; i < samples; i++)
        {
            var at = start + (end - start) * ((float)i / samples);
            foreach (var point in Checkpoints)
            {
                // Read before the test, which may mark the point.
                bool wasHit = point.IsHit;
                // Without an ID a painted point has nothing to gain and is skipped. With one it is
                // tested again, so that another painter can take it over.
                if (wasHit && pointID is null || !IsCheckpointHit(point, at, radius, pointID))
                    continue;
                isAnyHit = true;
                // Each point adds to the tally once, however many samples or painters reach it.
                if (!wasHit && countHits)
                    HitCount++;
            }
        }
        UpdatePercentage();
        return isAnyHit;
    }

    /// <summary>Takes back the points that an eraser goes over.</summary>
    public virtual bool ReverseHits(Vector2 start, Vector2 end, object? pointID)
    {
        // Completion is not checked here, so erasing can make a finished surface unfinished again.
        float radius = SquaredRadius;
        int samples = SamplesOf(start, end);
        bool isAnyHit = false;
        for (int i = 0; i < samples; i++)
        {
            var at = start + (end - start) * ((float)i / samples);
            foreach (var point in Checkpoints)
            {
                // Without an ID only painted points matter. With one, a bare point under the brush
                // makes the result true as well, though the tally stays as it is.
                if (!point.IsHit && pointID is null || !IsCheckpointInBrush(point, at, radius))
                    continue;
                isAnyHit = true;
                if (!point.IsHit)
                    continue;
                point.SetHit(false, pointID);
                HitCount--;
            }
        }
        UpdatePercentage();
        return isAnyHit;
    }

    public virtual void SetHits(object? pointID)
    {
        foreach (var point in Checkpoints)
        {
            // Every point passes here; an override can leave some out.
            if (!IsCheckpointAValidHit(point))
                continue;
            // Counted before SetHit, after which a new hit could no longer be told from an old
            // one.
            if (!point.IsHit)
                HitCount++;
            point.SetHit(pointID);
        }
        UpdatePercentage();
    }

    /// <summary>A surface without points has nothing left to paint.</summary>
    protected void UpdatePercentage()
    {
        float ratio = Checkpoints.Count == 0 ? 1 : (float)HitCount / Checkpoints.Count;
        // Progress runs towards the goal, not the whole: with a goal of 0.8, 60 of 100 points give
        // 0.75, and 80 give 1 and completion. A goal of 0 is caught before the division.
        Percentage = _completeRatio <= 0 ? 1 : Numbers.Clamp01(ratio / _completeRatio);
        IsCompleted = ratio >= _completeRatio;
        // Comes last, since observers are handed null and have to read the new values from here.
        NotifyObservers(null);
    }

    public virtual void Reset()
    {
        // Points stay where they are and only lose their paint. Observers are not notified.
        IsCompleted = false;
        Percentage = 0;
        HitCount = 0;
        foreach (var point in Checkpoints)
            point.Reset();
    }

    /// <summary>The share of the surface that each painter holds.</summary>
    public virtual Dictionary<object, float> GetPointValues()
    {
        Dictionary<object, float> shares = [];
        // Bare points count in the divisor: of four points, two with one painter and one with
        // another give 0.5 and 0.25.
        foreach (var point in Checkpoints)
            if (point.PointID is { } id)
                shares[id] = shares.GetValueOrDefault(id) + 1f / Checkpoints.Count;
        // Without points, the forced ID is credited with the whole surface.
        if (Checkpoints.Count == 0)
            shares[_forcedEvaluationCheckpointPointID] = 1;
        return shares;
    }

    public virtual object? GetHighestPointValue()
    {
        // Stays null when no point has a painter. On a tie, the one met first wins.
        object? most = null;
        float value = 0;
        foreach (var (id, share) in GetPointValues())
            if (share > value)
            {
                most = id;
                value = share;
            }
        return most;
    }

    public virtual float GetHighestPointValuePercent() => GetPointValues() is { Count: > 0 } shares ? shares.Values.Max() : 0;

    /// <summary>The middle of where the most is left to paint.</summary>
    public Vector2? FindGap()
    {
        var bare = Checkpoints.Where(static point => !point.IsHit).Select(static point => point.Position).ToList();
        if (bare.Count == 0)
            return null;
        // Limits the candidates to about 40, as each is compared with all bare points: 1000 of
        // them give a step of 26 and 39 candidates.
        int step = bare.Count / GapTries + 1; // a large surface has thousands of points
        var densest = bare.Where((_, i) => i % step == 0).MaxBy(at => bare.Count(other => Vector2.Distance(at, other) < GapReach));
        // Holds at least the densest point itself, so the averages have something to work on.
        var gap = bare.FindAll(at => Vector2.Distance(at, densest) < GapReach);
        return new Vector2(gap.Average(static at => at.X), gap.Average(static at => at.Y));
    }

    /// <summary>The brush's width in world units.</summary>
    protected virtual float CalculateBrushWidth()
    {
        // A width of 0 shrinks the brush to a single point, so hardly a checkpoint is reached.
        if (
            _canvas is not { IsDestroyed: false, Renderer: { } shown, BrushTexture: { } brush }
            || _canvas.CanvasCamera?.RenderTexture is not { } picture
        )
            return 0;
        // Brush pixels times world units per picture pixel. A brush of 64 at scale 0.5, on a
        // surface 10 units wide with a picture of 512 pixels, measures 0.625; a tiling of 2 would
        // halve that.
        return _canvas.BrushScale * brush.Width * shown.Bounds.Size.X / ((shown.SharedMaterial?.MainScale.X ?? 1) * picture.Width);
    }
}
