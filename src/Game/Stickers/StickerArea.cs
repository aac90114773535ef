namespace Corvel.Extensions
{
    /// <summary>How what is let go beside an area comes to lie there.</summary>
    public static class StickerArea
    {
        const float SearchStep = 12;
        const int Directions = 16;
        const int SamplesAcross = 8;

        /// <summary>From its nearest edge; none within it.</summary>
        public static float DistanceOf(this FlatPolygon area, Vector3 point) =>
            area.Contains(point) ? 0 : DistanceToEdge(PathsOf(area), point);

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

        static Vector2[][] PathsOf(FlatPolygon area) =>
            [
                .. Enumerable
                    .Range(0, area.PathCount)
                    .Select(i => Array.ConvertAll(area.GetPath(i), p => (Vector2)area.Transform.ToWorld((Vector3)p))),
            ];

        static float DistanceToEdge(Vector2[][] paths, Vector2 point)
        {
            float nearest = float.MaxValue;
            foreach (var path in paths)
                for (int i = 0; i < path.Length; i++)
                    nearest = MathF.Min(nearest, DistanceTo(path[i], path[(i + 1) % path.Length], point));
            return nearest;
        }

        static float DistanceTo(Vector2 from, Vector2 to, Vector2 point)
        {
            var way = to - from;
            float along = way.SquaredLength > 0 ? Numbers.Clamp01(Vector2.Dot(point - from, way) / way.SquaredLength) : 0;
            return Vector2.Distance(point, from + way * along);
        }
    }
}
