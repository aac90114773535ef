/*
 * Moves by length of way instead of by point: ReadStart sums the distances from the start into
 * ways, and At looks up the segment for the eased way, so ReadStart has to come first.
 */
namespace Corvel.Engine;

/// <summary>Along straight lines through points, at even speed but for the ease.</summary>
sealed class PathTween(Transform target, Func<Transform, Vector3> read, Action<Transform, Vector3> write, Vector3[] points)
    : ValueTween<Transform, Vector3>(target, read, write, Mixing.Space, default, points[^1])
{
    readonly float[] ways = new float[points.Length]; // from the start to each point

    private protected override float Distance => ways[^1];

    private protected override void ReadStart()
    {
        base.ReadStart();
        float way = 0;
        // A start at 0 with points at 3 and 7 along a line gives 3 and 7.
        for (int i = 0; i < points.Length; i++)
            ways[i] = way += Vector3.Distance(i == 0 ? From : points[i - 1], points[i]);
    }

    private protected override Vector3 At(float time)
    {
        if (time >= 1)
            return points[^1];
        float way = Shape.At(time) * ways[^1];
        int next = 0;
        while (next < points.Length - 1 && ways[next] < way)
            next++;
        float before = next == 0 ? 0 : ways[next - 1];
        float length = ways[next] - before;
        // For ways 3 and 7, a way of 5 lies at (5 - 3) / 4 = 0.5 of the second segment.
        return length <= 0 ? points[next] : Vector3.Lerp(next == 0 ? From : points[next - 1], points[next], (way - before) / length);
    }
}
