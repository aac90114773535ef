namespace Corvel.Engine;

public enum EmitterShape
{
    Point,
    Line,
    Box,
    Circle,
}

/// <summary>
/// Small pictures that fly off an object. Each lives exactly its lifetime and moves by speed and gravity alone.
/// New ones take the present values, living ones keep theirs. The object's scale stretches and mirrors the shape they leave from, not them.
/// </summary>
public sealed unsafe class Particles : Renderer
{
    struct Grain
    {
        public float X;
        public float Y;
        public float SpeedX;
        public float SpeedY;
        public float Age;
        public float Life;
        public float Size;
        public float Turn;
        public float Spin;
        public float Gravity;
        public Color Color;
    }

    enum Coat
    {
        Line,
        None,
        Light,
    }

    const float LightWidth = 0.2f;
    const float LightLength = 3; // so that they join where the stream is fast
    const float LightPlace = 0.16f;
    const float LightStrength = 0.55f;
    const float InDrops = 0.6f; // this share of a stream's way, after it has broken off
    const int DropsApart = 15;
    const float SmallestDrop = 0.5f;

    static readonly List<Particles> running = [];

    public float StartDelay;
    public float Lifetime = 1;
    public float Speed = 50;
    public float Size = 20;
    public float Rate = 10;
    public float Duration = 1;
    public float Gravity;
    public float Turn;
    public float Spin;
    public float LifetimeSpread;
    public float SpeedSpread;
    public float SizeSpread;
    public float TurnSpread; // shares of the value, both ways; degrees for the turn
    public bool Loop = true;
    public bool PlayOnWake = true;

    /// <summary>Living ones move with the object; else they stay where they flew off.</summary>
    public bool FollowsNode = true;

    /// <summary>The switch of new ones alone: the time of the emitter runs on, and living ones go on.</summary>
    public bool Emitting = true;
    public Color Color = Color.White;
    public EmitterShape Shape;
    public Vector2 ShapeSize = Vector2.One;

    /// <summary>Degrees, 90 is up; the spread goes both ways.</summary>
    public float Direction = 90;
    public float Spread = 15;

    /// <summary>That many at once, each time the duration begins.</summary>
    public int Burst;
    public int Most = 200;
    public Curve? SizeOverLife;
    public Curve? AlphaOverLife;
    public Gradient? ColorOverLife;

    /// <summary>The corners of an atlas sprite; null shows the whole texture.</summary>
    public Mesh? Picture;

    /// <summary>
    /// A line of this width runs round all of them together, and a light along them: they look like one stream, which breaks off when no
    /// more come.
    /// </summary>
    public float Outline;

    /// <summary>What makes the line darker than the stream.</summary>
    public Color OutlineTone = new(0.62f, 0.46f, 0.4f);

    Grain[] grains = new Grain[16];
    int count;
    float time;
    float owed;
    bool runs;
    bool fades; // its duration is over, its last ones live
    bool burstDone;
    bool flowed;
    float ground = float.NegativeInfinity;

    static Particles() => Statics.OnReset(running.Clear);

    public bool IsPaused { get; private set; }

    /// <summary>While the emitter runs or particles live.</summary>
    public bool IsPlaying => !IsPaused && (runs || count > 0);
    public int Count => count;

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        running.Add(this);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        running.Remove(this);
    }

    protected internal override void OnWake()
    {
        if (PlayOnWake)
            PlaySelf();
    }

    /// <summary>Also resumes; calls while it plays change nothing. Emitters below play, stop and pause too.</summary>
    [Callable]
    public void Play() => Each(static p => p.PlaySelf());

    [Callable]
    public void Stop() => Each(static p => p.StopSelf());

    [Callable]
    public void Pause() => Each(static p => p.IsPaused = true);

    [Callable]
    public void Clear() => Each(static p => p.count = 0);

    /// <summary>The emitter begins its time anew; living ones stay.</summary>
    [Callable]
    public void Rewind() => Each(static p => p.StartTime());

    void Each(Action<Particles> call)
    {
        using var lease = Pooled<Particles>.Borrow(out var all);
        Owner.GetAllInChildren(all, true);
        foreach (var p in all)
            call(p);
    }

    void PlaySelf()
    {
        IsPaused = false;
        if (runs || fades)
            return;
        runs = true;
        StartTime();
    }

    void StartTime()
    {
        runs |= fades;
        time = 0;
        owed = 0;
        burstDone = false;
        fades = false;
    }

    /// <summary>Living ones go on, and another `Play` need not wait for their end.</summary>
    void StopSelf() => runs = fades = false;

    /// <summary>Lets some fly off now, whatever the emitter does.</summary>
    [Callable]
    public void Emit(int number)
    {
        for (int i = 0; i < number; i++)
            Add(0);
    }

    void Add(float age)
    {
        if (count >= Most)
            return;
        if (count == grains.Length)
            Array.Resize(ref grains, count * 2);
        Vector2 at = Shape switch
        {
            EmitterShape.Line => new Vector2(Random.Range(-0.5f, 0.5f) * ShapeSize.X, 0),
            EmitterShape.Box => new Vector2(Random.Range(-0.5f, 0.5f) * ShapeSize.X, Random.Range(-0.5f, 0.5f) * ShapeSize.Y),
            EmitterShape.Circle => Random.InsideUnitCircle * ShapeSize * 0.5f,
            _ => default,
        };
        ref readonly var w = ref Transform.World;
        Vector2 right = new Vector2(w.XX, w.XY).Normalized;
        Vector2 up = new Vector2(w.YX, w.YY).Normalized;
        float angle = (Direction + Random.Range(-Spread, Spread)) * Numbers.ToRadians;
        float speed = Speed * (1 + Random.Range(-SpeedSpread, SpeedSpread));
        var velocity = (right * MathF.Cos(angle) + up * MathF.Sin(angle)) * speed;
        var start = new Vector2(w.XX * at.X + w.YX * at.Y, w.XY * at.X + w.YY * at.Y);
        if (!FollowsNode)
            start += new Vector2(w.X, w.Y);
        ref var g = ref grains[count++];
        g = new Grain
        {
            X = start.X,
            Y = start.Y,
            SpeedX = velocity.X,
            SpeedY = velocity.Y,
            Age = age,
            Gravity = Gravity,
            Color = Color,
            Life = MathF.Max(0.001f, Lifetime * (1 + Random.Range(-LifetimeSpread, LifetimeSpread))),
            Size = Size * (1 + Random.Range(-SizeSpread, SizeSpread)),
            Turn = Turn + Random.Range(-TurnSpread, TurnSpread),
            Spin = Spin,
        };
        Move(ref g, age);
    }

    /// <summary>They end on this height of the world, and when it rises, so do those that are falling already.</summary>
    public void LandOn(float height)
    {
        ground = height;
        Lifetime = TimeToFall(Transform.Position.Y - height);
    }

    float TimeToFall(float way)
    {
        if (way <= 0 || Gravity <= 0)
            return 0;
        float pull = Gravity * -World.GravityY;
        float speed = -Speed * MathF.Sin(Direction * Numbers.ToRadians);
        return (MathF.Sqrt(speed * speed + 2 * pull * way) - speed) / pull;
    }

    static void Move(ref Grain g, float seconds)
    {
        float fall = g.Gravity * World.GravityY;
        g.X += g.SpeedX * seconds;
        g.Y += g.SpeedY * seconds + fall * seconds * seconds / 2;
        g.SpeedY += fall * seconds;
        g.Turn += g.Spin * seconds;
    }

    internal static void AdvanceAll()
    {
        for (int i = 0; i < running.Count; i++)
            if (!running[i].IsPaused)
                running[i].Advance(Time.Delta);
    }

    void Advance(float delta)
    {
        if (delta == 0)
            return;
        Age(delta);
        if (runs)
            Run(delta);
        fades &= count > 0;
        if (flowed && !(runs && Emitting) && Outline > 0)
            BreakOff();
        flowed = runs && Emitting;
    }

    /// <summary>Thinner towards its end, and there only drops.</summary>
    void BreakOff()
    {
        int left = 0;
        for (int i = 0; i < count; i++)
        {
            var g = grains[i];
            float way = g.Age / g.Life;
            if (way < InDrops && i % DropsApart != 0)
                continue;
            g.Size *= Numbers.Lerp(SmallestDrop, 1, way);
            grains[left++] = g;
        }
        count = left;
    }

    void Age(float delta)
    {
        int left = 0;
        float lowest = ground - Origin.Y;
        for (int i = 0; i < count; i++)
        {
            ref var g = ref grains[i];
            g.Age += delta;
            Move(ref g, delta);
            if (g.Age >= g.Life || g.Y < lowest)
                continue;
            if (left != i)
                grains[left] = g;
            left++;
        }
        count = left;
    }

    void Run(float delta)
    {
        time += delta;
        if (time <= StartDelay)
            return;
        if (!burstDone)
        {
            burstDone = true;
            if (Emitting)
                Emit(Burst);
        }
        float spent = MathF.Min(delta, time - StartDelay);
        float over = time - StartDelay - Duration;
        if (over >= 0)
        {
            if (Loop)
            {
                time = StartDelay + over;
                burstDone = false;
            }
            else
            {
                spent = MathF.Max(0, spent - over);
                runs = false;
                fades = true;
            }
        }
        if (!Emitting)
            return;
        owed += Rate * spent;
        for (int n = (int)(owed + 0.0001f); n > 0; n--)
        {
            owed -= 1;
            Add(MathF.Min(delta, MathF.Max(0, owed / MathF.Max(Rate, 0.001f))));
        }
    }

    Vector2 Origin => FollowsNode ? new Vector2(Transform.World.X, Transform.World.Y) : default;

    public override Box Bounds
    {
        get
        {
            var box = new Box(Transform.Position, Vector3.Zero);
            var origin = Origin;
            for (int i = 0; i < count; i++)
                box.Enclose(new Vector3(grains[i].X + origin.X, grains[i].Y + origin.Y, box.Center.Z));
            return box;
        }
    }

    internal override void Write(Batch batch)
    {
        if (count == 0 || Drawn is not { } material)
            return;
        float u0 = 0;
        float v0 = 0;
        float u1 = 1;
        float v1 = 1;
        float ratio = 1;
        if (Picture?.MainUv is { Length: 4 } uv)
        {
            u0 = uv[0].X;
            v0 = uv[0].Y;
            u1 = uv[3].X;
            v1 = uv[3].Y;
            ratio = Picture.Bounds.Extents is var e && e.X > 0 ? e.Y / e.X : 1;
        }
        else if (material.MainTexture is { } t)
            ratio = t.Height / (float)t.Width;
        var corners = (u0, v0, u1, v1);
        if (Outline > 0)
            Write(batch, material, corners, ratio, Outline * 2, 1, Coat.Line);
        Write(batch, material, corners, ratio, 0, 1, Coat.None);
        if (Outline > 0)
            Write(batch, material, corners, ratio, 0, LightWidth, Coat.Light);
    }

    void Write(
        Batch batch,
        Material material,
        (float U0, float V0, float U1, float V1) corners,
        float ratio,
        float wider,
        float width,
        Coat coat
    )
    {
        var (u0, v0, u1, v1) = corners;
        var origin = Origin;
        for (int i = 0; i < count; i++)
        {
            ref readonly var g = ref grains[i];
            float share = g.Age / g.Life;
            float size = g.Size * (SizeOverLife?.At(share) ?? 1);
            float half = (size * width + wider * MathF.Min(1, g.Size / Size)) / 2; // a small drop is no ring
            var color = g.Color * material.Color;
            if (ColorOverLife is not null)
                color *= ColorOverLife.At(share);
            if (coat == Coat.Line)
                color = (color * color * OutlineTone).WithAlpha(color.A);
            else if (coat == Coat.Light)
                color = Color.Lerp(color, Color.White.WithAlpha(color.A), LightStrength);
            if (AlphaOverLife is not null)
                color.A *= AlphaOverLife.At(share);
            uint packed = Vertex.Pack(color);
            if (packed == 0)
                continue;
            var (sin, cos) = MathF.SinCos(g.Turn * Numbers.ToRadians);
            float ax = cos * half;
            float ay = sin * half;
            float high = coat == Coat.Light ? half * ratio * LightLength : half * ratio;
            float bx = -sin * high;
            float by = cos * high;
            float x = g.X + origin.X - (coat == Coat.Light ? size * LightPlace : 0);
            float y = g.Y + origin.Y;
            var to = batch.Take(1, material);
            to[0] = new Vertex(x - ax - bx, y - ay - by, u0, v0, packed);
            to[1] = new Vertex(x + ax - bx, y + ay - by, u1, v0, packed);
            to[2] = new Vertex(x - ax + bx, y - ay + by, u0, v1, packed);
            to[3] = new Vertex(x + ax + bx, y + ay + by, u1, v1, packed);
        }
    }
}
