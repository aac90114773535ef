namespace Corvel.Engine;

/// <summary>Draws nothing; the rest of the engine does not notice.</summary>
public sealed unsafe class NoGraphics : IGraphics
{
    uint last;

    /// <summary>Measurements let the engine do all the work that it does for a card.</summary>
    public bool IsReal { get; init; }
    public bool IsLost => false;
    public GraphicsFacts Facts => new("none");

    public uint CreateTexture(int width, int height, void* pixels, bool mips, bool repeat) => ++last;

    public void UpdateTexture(uint texture, AreaInt part, void* pixels, bool mips) { }

    public void SetRepeat(uint texture, bool repeat) { }

    public void DeleteTexture(uint texture) { }

    public uint CreateTarget(uint texture) => ++last;

    public void DeleteTarget(uint target) { }

    public void Clear(uint target, AreaInt pixels, Color color) { }

    public void Draw(Vertex* vertices, int quads, ReadOnlySpan<Run> runs, in Lens lens) { }

    public void Read(uint target, AreaInt pixels, void* into) => new Span<byte>(into, pixels.Width * pixels.Height * 4).Clear();

    public void Copy(uint fromTarget, uint toTarget, int width, int height) { }
}
