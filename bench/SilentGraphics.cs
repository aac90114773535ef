/*
 * Satisfies IGraphics without any drawing: creating gives fresh numbers, reading gives zeros, and
 * the rest ignores its input.
 */
using Corvel.Engine;

/// <summary>Takes everything and draws nothing: what is left is the engine's own work.</summary>
sealed unsafe class SilentGraphics : IGraphics
{
    /// <summary>
    /// Shared by textures and targets, so that the two do not get the same number; the first is 1,
    /// not 0.
    /// </summary>
    uint last;

    public bool IsReal => true;
    public bool IsLost => false;
    public string Description => "silent";

    public uint CreateTexture(int width, int height, void* pixels, bool mips, bool repeat) => ++last;

    public void UpdateTexture(uint texture, AreaInt part, void* pixels, bool mips) { }

    public void SetRepeat(uint texture, bool repeat) { }

    public void DeleteTexture(uint texture) { }

    public uint CreateTarget(uint texture) => ++last;

    public void DeleteTarget(uint target) { }

    public void Clear(uint target, AreaInt pixels, Color color) { }

    public void Draw(Vertex* vertices, int quads, ReadOnlySpan<Run> runs, in Lens lens) { }

    /// <summary>
    /// Clears four bytes a pixel, so the caller's buffer must hold that many.
    /// </summary>
    public void Read(uint target, AreaInt pixels, void* into) => new Span<byte>(into, pixels.Width * pixels.Height * 4).Clear();

    public void Copy(uint fromTarget, uint toTarget, int width, int height) { }
}
