namespace Corvel.Engine;

public enum EmitterShape { Point, Line, Box, Circle }

/// <summary>World-wide constants of falling things.</summary>
public static class World
{
    /// <summary>Units per second squared.</summary>
    public const float GravityY = -981;
}

/// <summary>
/// Small pictures that fly off an object. Each lives exactly its lifetime and moves by speed and gravity alone.
/// New ones take the present values, living ones keep theirs.
/// </summary>
public sealed unsafe class Particles : Renderer
{
    struct Grain
    {
        public float X, Y, SpeedX, SpeedY, Age, Life, Size, Turn, Spin, Gravity;
        public Color Color;
    }

    static readonly List<Particles> running = [];

    public float StartDelay, Lifetime = 1, Speed = 50, Size = 20, Rate = 10, Duration = 1, Gravity, Turn, Spin;
    public float LifetimeSpread, SpeedSpread, SizeSpread, TurnSpread; // shares of the value, both ways; degrees for the turn
    public bool Loop = true, PlayOnWake = true, FollowsNode;
    public Color Color = Color.White;
    public EmitterShape Shape;
    public Vector2 ShapeSize = new(0, 0);
    /// <summary>Degrees, 90 is up; the spread goes both ways.</summary>
    public float Direction = 90, Spread = 15;
    public int Burst;
    public int Most = 200;
    public Curve? SizeOverLife, AlphaOverLife;
    public Gradient? ColorOverLife;

    Grain[] grains = new Grain[16];
    int count;
    float time, owed;
    bool playing, emitting, burstDone;
    [Authored] Mesh? picture; // of an atlas sprite; none is a whole texture

    static Particles() => Statics.OnReset(running.Clear);

    public bool IsPaused { get; private set; }
    /// <summary>While it emits or grains live.</summary>
    public bool IsPlaying => playing && !IsPaused && (emitting || count > 0);
    public int Count => count;
    /// <summary>Off: no new ones, living ones go on.</summary>
    public bool Emitting { get => emitting; set => emitting = value; }
    public Mesh? Picture { get => picture; set => picture = value; }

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
        if (PlayOnWake) PlaySelf();
    }

    /// <summary>Also resumes; calls while it plays change nothing. Emitters below play too.</summary>
    [Callable] public void Play() => Each(static p => p.PlaySelf());
    [Callable] public void Stop() => Each(static p => p.emitting = false);
    [Callable] public void Pause() => Each(static p => p.IsPaused = true);
    [Callable] public void Clear() => Each(static p => p.count = 0);
    [Callable] public void Rewind() => Each(static p => (p.count, p.time, p.owed, p.burstDone, p.playing, p.emitting) = (0, 0, 0, false, false, false));

    void Each(Action<Particles> call)
    {
        using var lease = Pooled<Particles>.Borrow(out var all);
        Owner.GetAllInChildren(all, true);
        foreach (var p in all) call(p);
    }

    void PlaySelf()
    {
        IsPaused = false;
        if (playing && emitting) return;
        (playing, emitting, time, owed, burstDone) = (true, true, 0, 0, false);
    }

    [Callable] public void Emit(int number)
    {
        playing = true;
        for (int i = 0; i < number; i++) Add(0);
    }

    void Add(float age)
    {
        if (count >= Most) return;
        if (count == grains.Length) Array.Resize(ref grains, count * 2);
        Vector2 at = Shape switch
        {
            EmitterShape.Line => new Vector2(Random.Range(-0.5f, 0.5f) * ShapeSize.X, 0),
            EmitterShape.Box => new Vector2(Random.Range(-0.5f, 0.5f) * ShapeSize.X, Random.Range(-0.5f, 0.5f) * ShapeSize.Y),
            EmitterShape.Circle => Random.InsideUnitCircle * ShapeSize * 0.5f,
            _ => default,
        };
        float angle = (Direction + Random.Range(-Spread, Spread)) * Numbers.ToRadians, speed = Speed * (1 + Random.Range(-SpeedSpread, SpeedSpread));
        var way = new Vector3(MathF.Cos(angle), MathF.Sin(angle));
        Vector3 start = at;
        if (!FollowsNode)
        {
            start = Transform.ToWorld(at);
            var scale = Transform.WorldScale;
            way = Transform.Rotation * way;
            if (scale.X < 0) way.X = -way.X;
        }
        ref var g = ref grains[count++];
        g = new Grain
        {
            X = start.X, Y = start.Y, SpeedX = way.X * speed, SpeedY = way.Y * speed, Age = age, Gravity = Gravity, Color = Color,
            Life = MathF.Max(0.001f, Lifetime * (1 + Random.Range(-LifetimeSpread, LifetimeSpread))), Size = Size * (1 + Random.Range(-SizeSpread, SizeSpread)),
            Turn = Turn + Random.Range(-TurnSpread, TurnSpread), Spin = Spin,
        };
        Move(ref g, age);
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
        for (int i = 0; i < running.Count; i++) running[i].Advance(Time.Delta);
    }

    void Advance(float delta)
    {
        if (!playing || IsPaused || delta == 0) return;
        int left = 0;
        for (int i = 0; i < count; i++)
        {
            ref var g = ref grains[i];
            g.Age += delta;
            if (g.Age >= g.Life) continue;
            Move(ref g, delta);
            if (left != i) grains[left] = g;
            left++;
        }
        count = left;
        if (!emitting) { if (count == 0) playing = false; return; }
        time += delta;
        if (time <= StartDelay) return;
        if (!burstDone)
        {
            burstDone = true;
            for (int i = 0; i < Burst; i++) Add(0);
        }
        float spent = MathF.Min(delta, time - StartDelay);
        float ends = StartDelay + Duration;
        if (time >= ends)
        {
            if (!Loop) { spent = MathF.Max(0, spent - (time - ends)); emitting = false; }
            else (time, burstDone) = (StartDelay + (time - ends), false);
        }
        owed += Rate * spent;
        for (int n = (int)(owed + 0.0001f); n > 0; n--)
        {
            owed -= 1;
            Add(MathF.Min(delta, owed / MathF.Max(Rate, 0.001f)));
        }
    }

    public override Box Bounds
    {
        get
        {
            var box = new Box(Transform.Position, Vector3.Zero);
            for (int i = 0; i < count; i++) box.Enclose(FollowsNode ? Transform.ToWorld(new Vector3(grains[i].X, grains[i].Y)) : new Vector3(grains[i].X, grains[i].Y, box.Center.Z));
            return box;
        }
    }

    internal override void Write(Batch batch)
    {
        if (count == 0 || Drawn is not { } material) return;
        float u0 = 0, v0 = 0, u1 = 1, v1 = 1, ratio = 1;
        if (picture?.MainUv is { Length: 4 } uv)
        {
            (u0, v0, u1, v1) = (uv[0].X, uv[0].Y, uv[3].X, uv[3].Y);
            ratio = picture.Bounds.Extents is var e && e.X > 0 ? e.Y / e.X : 1;
        }
        else if (material.MainTexture is { } t) ratio = t.Height / (float)t.Width;
        ref readonly var w = ref Transform.World;
        var to = batch.Take(count, material);
        for (int i = 0; i < count; i++, to += 4)
        {
            ref readonly var g = ref grains[i];
            float share = g.Age / g.Life, half = g.Size / 2 * (SizeOverLife?.At(share) ?? 1);
            var color = g.Color * material.Color;
            if (ColorOverLife is not null) color *= ColorOverLife.At(share);
            if (AlphaOverLife is not null) color.A *= AlphaOverLife.At(share);
            uint packed = Vertex.Pack(color);
            var (sin, cos) = MathF.SinCos(g.Turn * Numbers.ToRadians);
            float ax = cos * half, ay = sin * half, bx = -sin * half * ratio, by = cos * half * ratio, x = g.X, y = g.Y;
            if (FollowsNode)
            {
                (x, y) = (w.XX * g.X + w.YX * g.Y + w.X, w.XY * g.X + w.YY * g.Y + w.Y);
                (ax, ay, bx, by) = (w.XX * ax + w.YX * ay, w.XY * ax + w.YY * ay, w.XX * bx + w.YX * by, w.XY * bx + w.YY * by);
            }
            to[0] = new Vertex(x - ax - bx, y - ay - by, u0, v0, packed);
            to[1] = new Vertex(x + ax - bx, y + ay - by, u1, v0, packed);
            to[2] = new Vertex(x - ax + bx, y - ay + by, u0, v1, packed);
            to[3] = new Vertex(x + ax + bx, y + ay + by, u1, v1, packed);
        }
    }
}
