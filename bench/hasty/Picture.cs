using Corvel.Engine;

/// <summary>What is seen of a thing in one frame: its drawings, in screen points.</summary>
sealed class Picture
{
    readonly record struct Part(Vector2 Low, Vector2 High, uint Color, Texture? Drawing, float Left, float Bottom, float Depth)
    {
        public bool LooksLike(Part other) => (Color, Drawing, Left, Bottom) == (other.Color, other.Drawing, other.Left, other.Bottom);
    }

    const float LeastAlpha = 0.3f;
    const float Least = 8;
    const float LeastWhole = 30; // what has shrunk may go
    const float SamePoint = 0.7f;

    static readonly List<Camera> cameras = [];
    static readonly List<Renderer> painters = [];

    readonly Dictionary<Renderer, Part> parts = [];

    public bool IsEmpty => parts.Count == 0;
    public Vector2 Low { get; private set; } = new(float.MaxValue, float.MaxValue);
    public Vector2 High { get; private set; } = new(float.MinValue, float.MinValue);
    public Vector2 Middle => (Low + High) / 2;
    public float Size => IsEmpty ? 0 : (High - Low).Length;

    /// <summary>The strongest of its parts.</summary>
    public float Alpha { get; private set; }

    public static Picture Of(SceneObject? thing)
    {
        var picture = new Picture();
        if (thing is not { IsDestroyed: false, ActiveInScene: true })
            return picture;
        painters.Clear();
        thing.GetAllInChildren(painters);
        picture.Take();
        return picture;
    }

    public static Picture OfEverything()
    {
        var picture = new Picture();
        painters.Clear();
        painters.AddRange(SceneObject.FindAll<Renderer>());
        picture.Take();
        return picture;
    }

    void Take()
    {
        Camera.GetEnabled(cameras);
        foreach (var painter in painters)
            if (painter is MeshPainter { Enabled: true, Drawn: { } material } drawn)
                Add(drawn, material);
    }

    void Add(MeshPainter painter, Material material)
    {
        uint color = painter.IsSprite(out var r) ? r.Color : Vertex.Pack(material.Color);
        float alpha = (color >> 24) / 255f;
        if (alpha < LeastAlpha || cameras.FindLast(c => c.Target == null && c.Mask.Has(painter.Owner.Layer)) is not { } camera)
            return;
        Vector2 low = camera.WorldToScreen(painter.Bounds.Min);
        Vector2 high = camera.WorldToScreen(painter.Bounds.Max);
        if (high.X - low.X < Least || high.Y - low.Y < Least || high.X < 0 || high.Y < 0 || low.X > Window.Width || low.Y > Window.Height)
            return;
        parts[painter] = new Part(low, high, color, material.MainTexture, r.U0, r.V0, painter.Bounds.Center.Z);
        Low = new Vector2(MathF.Min(Low.X, low.X), MathF.Min(Low.Y, low.Y));
        High = new Vector2(MathF.Max(High.X, high.X), MathF.Max(High.Y, high.Y));
        Alpha = MathF.Max(Alpha, alpha);
    }

    /// <summary>Whether anything has moved, changed its size or colour, come or gone since.</summary>
    public bool Differs(Picture later)
    {
        if (parts.Count != later.parts.Count)
            return true;
        foreach (var (painter, part) in parts)
            if (
                !later.parts.TryGetValue(painter, out var now)
                || !now.LooksLike(part)
                || (now.Low - part.Low).Length > SamePoint
                || (now.High - part.High).Length > SamePoint
            )
                return true;
        return false;
    }

    /// <summary>Whether any of its drawings is still seen, whoever it belongs to now.</summary>
    public bool IsStillIn(Picture later) => parts.Keys.Any(later.parts.ContainsKey);

    /// <summary>Whether something has come, or looks otherwise, where a thing was.</summary>
    public bool HasChangedAt(Picture place, Picture before)
    {
        foreach (var (painter, part) in parts)
            if (place.Meets(part) && !(before.parts.TryGetValue(painter, out var old) && old.LooksLike(part) && place.Meets(old)))
                return true;
        return false;
    }

    bool Meets(Part other) => other.Low.X < High.X && other.High.X > Low.X && other.Low.Y < High.Y && other.High.Y > Low.Y;

    /// <summary>What was clearly seen, and is not there any more.</summary>
    public string? FindLost(Picture later)
    {
        foreach (var (painter, part) in parts)
            if (
                part.Color >> 24 == byte.MaxValue
                && part.High.X - part.Low.X > LeastWhole
                && part.High.Y - part.Low.Y > LeastWhole
                && !later.parts.ContainsKey(painter)
            )
                return painter.Owner.Name;
        return null;
    }

    /// <summary>Whether any part lies before all that is seen of the other one.</summary>
    public bool Covers(Picture other) =>
        !IsEmpty && !other.IsEmpty && parts.Values.Min(part => part.Depth) < other.parts.Values.Min(part => part.Depth);

    /// <summary>How far it has come as a whole; parts may come, go and turn.</summary>
    public Vector2 WayTo(Picture later)
    {
        Vector2? shortest = null;
        foreach (var (painter, part) in parts)
            if (later.parts.TryGetValue(painter, out var now))
            {
                var way = (now.Low + now.High - part.Low - part.High) / 2;
                if (shortest is null || way.Length < shortest.Value.Length)
                    shortest = way;
            }
        return shortest ?? default;
    }

    public bool IsAround(Vector2 place, float reach) =>
        place.X > Low.X - reach && place.X < High.X + reach && place.Y > Low.Y - reach && place.Y < High.Y + reach;

    /// <summary>More of it is outside the window than inside.</summary>
    public bool IsLeaving => Middle.X < 0 || Middle.Y < 0 || Middle.X > Window.Width || Middle.Y > Window.Height;
}
