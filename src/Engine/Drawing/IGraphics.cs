namespace Corvel.Engine;

/// <summary>A piece of the vertices that draws with one material.</summary>
public readonly record struct Run(Material Material, int First, int Count);

/// <summary>How world places reach the picture: two axes and an origin in clip space, and the pixels drawn to.</summary>
public record struct Lens(float XX, float XY, float YX, float YY, float X, float Y, AreaInt Pixels);

/// <summary>The graphics device. Without one (`NoGraphics`) everything but pixels works.</summary>
public unsafe interface IGraphics
{
    bool IsReal { get; }
    string Description { get; }
    /// <summary>Pixels premultiplied, first row at the bottom; none for an empty texture.</summary>
    uint CreateTexture(int width, int height, void* pixels, bool mips, bool repeat);
    void UpdateTexture(uint texture, int x, int y, int width, int height, void* pixels, bool mips);
    void DeleteTexture(uint texture);
    /// <summary>A frame buffer that draws into a texture.</summary>
    uint CreateTarget(uint texture);
    void DeleteTarget(uint target);
    /// <summary>What follows draws there; 0 is the window.</summary>
    void Bind(uint target);
    void Clear(AreaInt pixels, Color color);
    void Draw(Vertex* vertices, int quads, ReadOnlySpan<Run> runs, in Lens view);
    /// <summary>From the bound target, premultiplied, first row at the bottom.</summary>
    void Read(AreaInt pixels, void* into);
    void Copy(uint fromTarget, uint toTarget, int width, int height);
}

public sealed unsafe class NoGraphics : IGraphics
{
    uint last;
    public bool IsReal => false;
    public string Description => "none";
    public uint CreateTexture(int width, int height, void* pixels, bool mips, bool repeat) => ++last;
    public void UpdateTexture(uint texture, int x, int y, int width, int height, void* pixels, bool mips) { }
    public void DeleteTexture(uint texture) { }
    public uint CreateTarget(uint texture) => ++last;
    public void DeleteTarget(uint target) { }
    public void Bind(uint target) { }
    public void Clear(AreaInt pixels, Color color) { }
    public void Draw(Vertex* vertices, int quads, ReadOnlySpan<Run> runs, in Lens view) { }
    public void Read(AreaInt pixels, void* into) => new Span<byte>(into, pixels.Width * pixels.Height * 4).Clear();
    public void Copy(uint fromTarget, uint toTarget, int width, int height) { }
}
