namespace Corvel.Engine;

/// <summary>A shape in the picture plane; depth does not count.</summary>
public abstract class FlatCollider : Collider
{
    public Vector2 Offset;

    /// <summary>A place of the world in the shape's own coordinates; none when it is squashed to a line.</summary>
    private protected bool TryLocal(Vector3 point, out Vector2 local)
    {
        ref readonly var w = ref Transform.World;
        float area = w.XX * w.YY - w.XY * w.YX;
        float x = point.X - w.X;
        float y = point.Y - w.Y;
        local = new Vector2((w.YY * x - w.YX * y) / area, (w.XX * y - w.XY * x) / area) - Offset;
        return area != 0;
    }

    private protected Box BoundsOf(ReadOnlySpan<Vector2> points, Box? so = null)
    {
        if (points.Length == 0)
            return so ?? new Box(Transform.Position, Vector3.Zero);
        Vector3 min = so?.Min ?? ToWorld(points[0]);
        Vector3 max = so?.Max ?? min;
        foreach (var p in points)
        {
            var w = ToWorld(p);
            min = Vector3.Min(min, w);
            max = Vector3.Max(max, w);
        }
        return Box.FromMinMax(min, max);
    }

    /// <summary>A point of the shape in the world, offset included.</summary>
    public Vector3 ToWorld(Vector2 point) => Transform.ToWorld(point + Offset);
}
