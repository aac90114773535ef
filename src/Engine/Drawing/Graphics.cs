namespace Corvel.Engine;

/// <summary>The device in use, what is drawn to, and the frame's counters.</summary>
public static class Graphics
{
    /// <summary>Numbers of the last finished frame.</summary>
    public record struct Counters(int Calls, int Batches, int Triangles, int Vertices, int Uploads, long UploadedBytes);

    internal static Counters Now;
    static readonly List<(IGraphics Device, uint Texture, uint Target, long Bytes)> garbage = [];

    public static IGraphics Device { get; set; } = new NoGraphics();
    public static Counters Last { get; private set; }
    public static int TextureCount { get; internal set; }
    public static long TextureBytes { get; internal set; }

    static Graphics() => Statics.OnReset(() => active = null);

    static TargetTexture? active;

    /// <summary>What `Paint`, `Read` and cameras without a target draw to; none is the window.</summary>
    public static TargetTexture? Active
    {
        get => active is { IsDestroyed: false } ? active : null;
        set
        {
            active = value;
            Device.Bind(value?.Target ?? 0);
        }
    }

    internal static void BindActive() => Device.Bind(Active?.Target ?? 0);

    /// <summary>Finalizers may come from any thread; the card is spoken to from one.</summary>
    internal static void Discard(IGraphics device, uint texture, uint target, long bytes)
    {
        lock (garbage) garbage.Add((device, texture, target, bytes));
    }

    internal static void EndFrame()
    {
        (Last, Now) = (Now, default);
        if (garbage.Count == 0) return;
        lock (garbage)
        {
            foreach (var (device, texture, target, bytes) in garbage)
            {
                TextureCount--;
                TextureBytes -= bytes;
                if (!ReferenceEquals(device, Device)) continue; // its numbers mean other things on this one
                if (target != 0) Device.DeleteTarget(target);
                Device.DeleteTexture(texture);
            }
            garbage.Clear();
        }
    }
}
