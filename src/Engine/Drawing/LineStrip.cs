namespace Corvel.Engine;

/// <summary>A line through points, with width and colour running from its start to its end.</summary>
public sealed unsafe class LineStrip : Renderer
{
    [Authored]
    Vector3[] points = [Vector3.Zero, Vector3.Right];

    [Authored]
    int count = -1; // -1: all

    public bool WorldSpace = true;
    public float StartWidth = 1;
    public float EndWidth = 1;
    public Color StartColor = Color.White;
    public Color EndColor = Color.White;

    public float Width
    {
        set => StartWidth = EndWidth = value;
    }

    public int Count
    {
        get => count < 0 ? points.Length : Math.Min(count, points.Length);
        set
        {
            if (points.Length < value)
                Array.Resize(ref points, Math.Max(value, points.Length * 2));
            count = value;
        }
    }

    public Vector3 this[int index]
    {
        get => points[index];
        set
        {
            points[index] = value;
            DepthChanged();
        }
    }

    public void SetPoints(ReadOnlySpan<Vector3> from)
    {
        Count = from.Length;
        from.CopyTo(points);
        DepthChanged();
    }

    Vector3 At(int i) => WorldSpace ? points[i] : Transform.ToWorld(points[i]);

    public override Box Bounds
    {
        get
        {
            if (Count == 0)
                return new Box(Transform.Position, Vector3.Zero);
            Vector3 min = At(0);
            Vector3 max = min;
            for (int i = 1; i < Count; i++)
            {
                min = Vector3.Min(min, At(i));
                max = Vector3.Max(max, At(i));
            }
            var box = Box.FromMinMax(min, max);
            box.Expand(new Vector3(MathF.Max(StartWidth, EndWidth), MathF.Max(StartWidth, EndWidth)));
            return box;
        }
    }

    internal override float Depth
    {
        get
        {
            if (Count == 0)
                return base.Depth;
            float sum = 0;
            for (int i = 0; i < Count; i++)
                sum += At(i).Z;
            return sum / Count;
        }
    }

    internal override void Write(Batch batch)
    {
        if (Drawn is not { } material || Count < 2)
            return;
        float length = 0;
        float way = 0;
        for (int i = 1; i < Count; i++)
            length += Vector2.Distance(At(i - 1), At(i));
        if (length <= 0)
            return;
        Vector2 lastLeft = default;
        Vector2 lastRight = default;
        for (int i = 0; i < Count; i++)
        {
            Vector2 at = At(i);
            Vector2 before = i > 0 ? (Vector2)At(i - 1) : at;
            Vector2 after = i < Count - 1 ? (Vector2)At(i + 1) : at;
            if (i > 0)
                way += Vector2.Distance(before, at);
            Vector2 a = (at - before).Normalized;
            Vector2 b = (after - at).Normalized;
            Vector2 along = (a + b).Normalized;
            if (along == Vector2.Zero)
                along = a == Vector2.Zero ? b : a;
            float share = way / length;
            float half = Numbers.Lerp(StartWidth, EndWidth, share) / 2;
            float miter = MathF.Max(0.5f, Vector2.Dot(along, a == Vector2.Zero ? b : a)); // corners keep the width
            var side = new Vector2(-along.Y, along.X) * (half / miter);
            Vector2 left = at + side;
            Vector2 right = at - side;
            if (i > 0)
            {
                float was = (way - Vector2.Distance(before, at)) / length;
                uint from = Vertex.Pack(Color.Lerp(StartColor, EndColor, was) * material.Color);
                uint to = Vertex.Pack(Color.Lerp(StartColor, EndColor, share) * material.Color);
                var v = batch.Take(1, material);
                v[0] = new Vertex(lastRight.X, lastRight.Y, was, 0, from);
                v[1] = new Vertex(right.X, right.Y, share, 0, to);
                v[2] = new Vertex(lastLeft.X, lastLeft.Y, was, 1, from);
                v[3] = new Vertex(left.X, left.Y, share, 1, to);
            }
            lastLeft = left;
            lastRight = right;
        }
    }
}
