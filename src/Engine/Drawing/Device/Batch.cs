using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Collects quads in drawing order and hands them over in one piece, with a run per texture, shader and blending.</summary>
/// <remarks>Everything is a quad: text, particles, lines; a single triangle has its last corner twice. So one index buffer serves all.</remarks>
public sealed unsafe class Batch
{
    public const int Capacity = 65536;
    public const int PerCall = 16383; // quads that 16-bit indices can reach

    internal static readonly Batch Shared = new();

    readonly Vertex* vertices = (Vertex*)NativeMemory.AlignedAlloc((nuint)(Capacity * 4 * sizeof(Vertex)), 64);
    Run[] runs = new Run[256];
    Material? material;
    Lens lens;
    int count;
    int first;
    int runCount;
    int marked;
    bool solid = true;

    internal void Begin(in Lens next) => lens = next;

    internal Lens Lens => lens;

    /// <summary>Real pixels that a unit of the world takes in this picture.</summary>
    internal float PixelsPerUnit => MathF.Sqrt(lens.XY * lens.XY + lens.YY * lens.YY) * lens.Pixels.Height / 2;

    /// <summary>
    /// Room for some quads of a material: bottom left, bottom right, top left, top right. Write them in world space before the next call.
    /// Quads that leave no pixel behind them visible are solid and cost less.
    /// </summary>
    public Vertex* Take(int quads, Material next, bool isSolid = false)
    {
        if (count + quads > Capacity)
            Flush();
        if (!ReferenceEquals(next, material))
        {
            if (material is not null && !next.DrawsWith(material))
                EndRun();
            material = next;
        }
        solid &= isSolid;
        count += quads;
        return vertices + (count - quads) * 4;
    }

    /// <summary>From here on quads are kept together, as far as half the capacity reaches.</summary>
    internal void Mark()
    {
        if (count > Capacity / 2)
            Flush();
        marked = count;
    }

    /// <summary>The corners written since the mark.</summary>
    internal Span<Vertex> Marked => new(vertices + marked * 4, (count - marked) * 4);

    /// <summary>What follows is solid or not by itself.</summary>
    internal void EndRun()
    {
        if (count == first)
            return;
        if (runCount == runs.Length)
            Array.Resize(ref runs, runCount * 2);
        runs[runCount++] = new Run(material!, first, count - first, solid);
        first = count;
        solid = true;
    }

    internal void Flush()
    {
        EndRun();
        try
        {
            if (count > 0)
                Graphics.Device.Draw(vertices, count, runs.AsSpan(0, runCount), in lens);
        }
        finally
        {
            ref var now = ref Graphics.Now;
            now.Calls += runCount;
            now.Triangles += count * 2;
            now.Vertices += count * 4;
            now.VertexBytes += count * 4 * sizeof(Vertex);
            if (count > 0)
                now.Batches++;
            Array.Clear(runs, 0, runCount);
            count = 0;
            first = 0;
            runCount = 0;
            marked = 0;
            material = null;
            solid = true;
        }
    }
}
