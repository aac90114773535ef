namespace Corvel.Extensions;

/// <summary>How what is let go beside an area comes to lie there.</summary>
public static class StickerArea
{
    const float SearchStep = 12;
    const int Directions = 16;
    const int SamplesAcross = 8;

    /// <summary>The shortest way on which so much of a thing comes to lie in the area.</summary>
    public static Vector3 FindWayIn(this FlatPolygon area, FlatPolygon thing, float share)
    {
        var points = SamplesOf(thing);
        var wayToMiddle = (area.Bounds.Center - thing.Bounds.Center).WithZ(0);
        for (float length = 0; length < wayToMiddle.Length; length += SearchStep)
        for (int i = 0; i < Directions; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Directions);
            var way = new Vector3(cos, sin) * length;
            if (points.Count(point => area.Contains(point + way)) >= share * points.Count)
                return way;
        }
        return wayToMiddle;
    }

    static List<Vector3> SamplesOf(FlatPolygon thing)
    {
        List<Vector3> points = [];
        var bounds = thing.Bounds;
        for (int x = 0; x < SamplesAcross; x++)
        for (int y = 0; y < SamplesAcross; y++)
        {
            var at = bounds.Min + Vector3.Scale(bounds.Size, new Vector3(x + 0.5f, y + 0.5f) / SamplesAcross);
            if (thing.Contains(at))
                points.Add(at);
        }
        return points;
    }
}
