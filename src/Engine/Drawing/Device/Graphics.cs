using System.Diagnostics;

namespace Corvel.Engine;

/// <summary>The device in use, what is drawn to, and the counters.</summary>
public static class Graphics
{
    /// <summary>Numbers of one frame. A batch is one upload of vertices.</summary>
    public record struct Counters(
        int Calls,
        int Batches,
        int Triangles,
        int Vertices,
        long VertexBytes,
        int TextureUploads,
        long TextureBytes,
        int TargetChanges,
        int ProgramChanges
    );

    const double TimeForExpected = 3; // milliseconds
    const double TimeWhenHidden = 12;
    const int ReadAtOnce = 2; // each takes its memory twice until it is on the card
    const int ReadWhenHidden = 6;

    internal static Counters Now;
    static readonly List<(uint Texture, uint Target, int Epoch, long Bytes)> garbage = [];
    static readonly List<TargetTexture> painted = [];
    static readonly List<Texture> expected = [];
    static IGraphics device = new NoGraphics();
    static TargetTexture? active;
    static bool isHurrying;

    static Graphics() =>
        Statics.OnReset(() =>
        {
            active = null;
            Now = default;
            painted.Clear();
            expected.Clear();
            isHurrying = false;
        });

    /// <summary>The device that draws. When it is replaced, as after a loss, textures reach the new one at their next use.</summary>
    public static IGraphics Device
    {
        get => device;
        set
        {
            device = value;
            Epoch++;
            TextureCount = 0;
            TextureBytes = 0;
            TargetCount = 0;
            TargetBytes = 0;
        }
    }

    /// <summary>Numbers on the card are worth something only in the epoch that made them.</summary>
    internal static int Epoch { get; private set; }

    /// <summary>The counters of the last finished frame.</summary>
    public static Counters Last { get; private set; }

    /// <summary>How many textures are on the graphics card now, render textures included.</summary>
    public static int TextureCount { get; internal set; }
    public static long TextureBytes { get; internal set; }
    public static int TargetCount { get; internal set; }
    public static long TargetBytes { get; internal set; }

    /// <summary>What cameras without a target draw to outside the window's picture; none is nothing.</summary>
    public static TargetTexture? Active
    {
        get => active is { IsDestroyed: false } ? active : null;
        set => active = value;
    }

    /// <summary>Finalizers come from another thread; the card is spoken to from one.</summary>
    internal static void Discard(uint texture, uint target, int epoch, long bytes)
    {
        lock (garbage)
            garbage.Add((texture, target, epoch, bytes));
    }

    /// <summary>Strokes exist nowhere but on the card; half a second after the last one they are copied to memory.</summary>
    internal static void Painted(TargetTexture target)
    {
        if (target.PaintedIn < 0)
            painted.Add(target);
        target.NotePainted();
    }

    /// <summary>Copies one piece of one canvas in a frame, since reading waits for all drawing.</summary>
    static void RememberPainted()
    {
        if (painted.Count == 0)
            return;
        var next = painted[0];
        painted.RemoveAt(0);
        bool isDone = next.IsDestroyed || Time.FrameCount - next.PaintedIn > 30 && next.Remember();
        if (!isDone)
            painted.Add(next); // others may be done before it
    }

    /// <summary>Pictures that something will soon show are on their way to the card. A curtain had better stay closed.</summary>
    public static bool IsExpecting => expected.Count > 0 || !Rehearsal.IsOver;

    internal static void Expect(Texture texture)
    {
        expected.Add(texture);
        if (expected.Count <= ReadWhenHidden)
            texture.BeginReading();
    }

    /// <summary>
    /// Call it while a curtain is closed: nobody sees this frame come late, so it may bring more pictures to the graphics card.
    /// </summary>
    public static void HurryExpected() => isHurrying = true;

    /// <summary>As many as a frame has time for, and at least one piece.</summary>
    static void BringExpected()
    {
        long begun = Stopwatch.GetTimestamp();
        double time = isHurrying ? TimeWhenHidden : TimeForExpected;
        int atOnce = isHurrying ? ReadWhenHidden : ReadAtOnce;
        while (isHurrying && !Rehearsal.IsOver && Stopwatch.GetElapsedTime(begun).TotalMilliseconds < time)
            Rehearsal.Advance();
        isHurrying = false;
        int reading = 0;
        while (reading < Math.Min(atOnce, expected.Count) && Stopwatch.GetElapsedTime(begun).TotalMilliseconds < time)
            switch (expected[reading].Arrive())
            {
                case Texture.Arrival.Complete:
                    expected.RemoveAt(reading);
                    break;
                case Texture.Arrival.Read:
                    reading++;
                    break;
            }
    }

    internal static void EndFrame()
    {
        Last = Now;
        Now = default;
        double begun = Costs.Begin();
        BringExpected();
        Costs.End(begun, nameof(BringExpected));
        begun = Costs.Begin();
        RememberPainted();
        Costs.End(begun, nameof(RememberPainted));
        MemoryReserve.Advance();
        NativeHeap.Advance();
        if (garbage.Count == 0)
            return;
        lock (garbage)
        {
            foreach (var (texture, target, epoch, bytes) in garbage)
            {
                if (epoch != Epoch)
                    continue;
                if (target != 0)
                    Device.DeleteTarget(target);
                Device.DeleteTexture(texture);
                Count(-1, bytes, target != 0);
            }
            garbage.Clear();
        }
    }

    internal static void Count(int sign, long bytes, bool isTarget)
    {
        TextureCount += sign;
        TextureBytes += sign * bytes;
        if (sign < 0)
            NativeHeap.NoteFreed(bytes);
        if (!isTarget)
            return;
        TargetCount += sign;
        TargetBytes += sign * bytes;
    }
}
