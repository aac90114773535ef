/*
 * Samples a cubic Bezier into SegmentsCount + 1 flat points and answers questions of length, place
 * and nearness from that list, not from the formula. BuildBezier fetches the line strip and calls
 * DrawBezier, which refills Points and Length. OnFrame redraws when SegmentsCount changes but does
 * not notice a moved transform, so whoever moves one has to build again before asking.
 */
using Corvel.Mathematics;

namespace Corvel.Gameplay.Beading;

/// <summary>A curve between two points, measured along its way.</summary>
public class CubicBezierCurve : Component
{
    /// <summary>
    /// Compared with a squared distance, so it stands for 0.00001 units.
    /// </summary>
    const float SamePlace = 1e-10f;

    public Transform? StartPoint;
    public Transform? EndPoint;
    public Transform? StartControlPoint;
    public Transform? EndControlPoint;
    public bool ShowPreview = true;
    public int SegmentsCount = 100;

    public LineStrip? LineRenderer { get; private set; }
    public List<Vector2> Points { get; } = [];
    /// <summary>
    /// Fits no real count, so OnFrame goes on trying until all four transforms are there and a
    /// first drawing succeeds.
    /// </summary>
    public int LastSegmentsCount { get; private set; } = -1;
    public float Length { get; private set; }

    protected override void OnWake() => BuildBezier();

    protected override void OnFrame()
    {
        if (SegmentsCount != LastSegmentsCount)
            DrawBezier();
    }

    protected override void OnDestroyed()
    {
        StartPoint = null;
        EndPoint = null;
        StartControlPoint = null;
        EndControlPoint = null;
    }

    public static void SetLineRendererPositionCount(LineStrip? line, int count) => line.Live?.Count = count;

    public virtual void BuildBezier()
    {
        LineRenderer = Get<LineStrip>();
        LineRenderer.Live?.WorldSpace = true;
        DrawBezier();
    }

    public void DrawBezier()
    {
        if (StartPoint != null && EndPoint != null && StartControlPoint != null && EndControlPoint != null)
        {
            // One more than the segments, because 100 pieces have 101 ends.
            SetLineRendererPositionCount(LineRenderer, SegmentsCount + 1);
            LastSegmentsCount = SegmentsCount;
            Points.Clear();
            for (int i = 0; i <= SegmentsCount; i++)
            {
                var p = Bezier.Cubic(
                    (float)i / SegmentsCount,
                    StartPoint.Position,
                    StartControlPoint.Position,
                    EndControlPoint.Position,
                    EndPoint.Position
                );
                if (ShowPreview && LineRenderer != null)
                    LineRenderer[i] = p;
                Points.Add(p);
            }
        }
        // Hides the line alone; Points stay filled, so the curve can still be asked.
        if (!ShowPreview)
            SetLineRendererPositionCount(LineRenderer, 0);
        Length = BezierLength();
    }

    public float BezierLength()
    {
        float sum = 0;
        for (int i = 0; i + 1 < Points.Count; i++)
            sum += Vector2.Distance(Points[i], Points[i + 1]);
        return sum;
    }

    public virtual void SetPosition(Vector3 position)
    {
        for (int i = 0; i < Points.Count; i++)
            Points[i] += (Vector2)position;
        SetLineRendererPositionCount(LineRenderer, 0);
        BuildBezier();
    }

    /// <summary>Beyond the end there is no way any more.</summary>
    public virtual Vector3 PositionOnBezier(float ratio)
    {
        // The ratio is a share of the length. With points at 0, 4 and 10 on a line, 0.7 aims at 7;
        // the second piece brings the sum to 10, so we go back 3 of its 6 units and land on 7. A
        // ratio below 0 gives the start.
        float target = Length * ratio;
        float sum = 0;
        for (int i = 0; i + 1 < Points.Count; i++)
        {
            float piece = Vector2.Distance(Points[i], Points[i + 1]);
            if ((sum += piece) < target)
                continue;
            // Two points in one place make a piece of length 0, which must not be divided by.
            float back = piece == 0 ? 0 : Numbers.Clamp01((sum - target) / piece);
            return (Vector3)(Points[i + 1] + (Points[i] - Points[i + 1]) * back);
        }
        return default;
    }

    /// <summary>
    /// Gives the index of the nearest sampled point, the earlier one on a tie. Points in the same
    /// place as besides are passed over; -1 means none is left.
    /// </summary>
    int Nearest(Vector2 point, Vector2? besides = null)
    {
        int found = -1;
        float least = float.MaxValue;
        for (int i = 0; i < Points.Count; i++)
        {
            float distance = Vector2.Distance(Points[i], point);
            if (distance >= least || besides is { } other && (Points[i] - other).SquaredLength < SamePlace)
                continue;
            found = i;
            least = distance;
        }
        return found;
    }

    /// <summary>
    /// Counts points, not length: the last of 101 gives 100/101, so the result stays below 1.
    /// </summary>
    public virtual float ClosestRatioOnBezier(Vector2 point) => Points.Count == 0 ? 0 : (float)Nearest(point) / Points.Count;

    public virtual Vector2 ClosestPointOnBezier(Vector2 point)
    {
        if (Points.Count == 0)
            return default;
        var a = Points[Nearest(point)];
        // Skipping the place of a keeps way from being zero, which the division below relies on.
        if (Nearest(point, a) is not (>= 0 and var second))
            return a;
        var way = Points[second] - a;
        // Drops the point square onto the line between the two samples and clamps it there. For
        // samples (0,0) and (10,0), the point (3,4) gives 30/100, so (3,0).
        return a + way * Numbers.Clamp01(Vector2.Dot(point - a, way) / way.SquaredLength);
    }
}
