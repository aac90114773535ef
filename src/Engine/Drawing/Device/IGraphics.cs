namespace Corvel.Engine;

/// <summary>A piece of the vertices that draws with one material. A solid one hides what is behind it.</summary>
public readonly record struct Run(Material Material, int First, int Count, bool IsSolid);

/// <summary>How world places reach the picture: two axes and an origin in clip space, the pixels drawn to, and whose they are (0: the window's).</summary>
public record struct Lens(float XX, float XY, float YX, float YY, float X, float Y, AreaInt Pixels, uint Target = 0);

/// <summary>The graphics device. Without one (`NoGraphics`) everything but pixels works.</summary>
public unsafe interface IGraphics
{
    bool IsReal { get; }

    /// <summary>The driver gave up: all it held is gone, and another device has to take its place.</summary>
    bool IsLost { get; }
    GraphicsFacts Facts { get; }

    /// <summary>Pixels premultiplied, first row at the bottom; none for an empty texture.</summary>
    uint CreateTexture(int width, int height, void* pixels, bool mips, bool repeat);
    void UpdateTexture(uint texture, AreaInt part, void* pixels, bool mips);
    void SetRepeat(uint texture, bool repeat);
    void DeleteTexture(uint texture);

    /// <summary>A frame buffer that draws into a texture.</summary>
    uint CreateTarget(uint texture);
    void DeleteTarget(uint target);

    /// <summary>The colour as given. An empty area is all of the target.</summary>
    void Clear(uint target, AreaInt pixels, Color color);
    void Draw(Vertex* vertices, int quads, ReadOnlySpan<Run> runs, in Lens lens);

    /// <summary>Premultiplied, first row at the bottom.</summary>
    void Read(uint target, AreaInt pixels, void* into);
    void Copy(uint fromTarget, uint toTarget, int width, int height);

    /// <summary>Drivers may still hold textures that were deleted: now is the time to free them.</summary>
    void LetGo() { }
}
