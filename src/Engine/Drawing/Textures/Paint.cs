namespace Corvel.Engine;

/// <summary>Draws into textures at once, in their own pixels, (0, 0) bottom left.</summary>
public static unsafe class Paint
{
    static readonly Material plain = new() { Name = "Paint" };
    static readonly Batch batch = new();

    /// <summary>The colour as given: premultiplied already.</summary>
    public static void Clear(TargetTexture target, Color color)
    {
        Graphics.Device.Clear(target.Target, default, color);
        Graphics.Painted(target);
        target.IsBlank = color.Equals(Color.Clear);
    }

    /// <summary>
    /// Quads of four corners each (bottom left, bottom right, top left, top right), tinted by "_Color". "_SrcBlend" one paints,
    /// zero erases. Done when the call returns.
    /// </summary>
    public static void Quads(TargetTexture target, Material material, ReadOnlySpan<Vertex> corners)
    {
        if (corners.Length < 4)
            return;
        bool staysBlank = target.IsBlank && material.SrcBlend == (int)BlendFactor.Zero; // there was nothing to erase
        float w = target.PixelWidth;
        float h = target.PixelHeight;
        batch.Begin(new Lens(2 / w, 0, 0, 2 / h, -1, -1, new AreaInt(0, 0, target.PixelWidth, target.PixelHeight), target.Target));
        uint tint = Vertex.Pack(material.Color);
        while (corners.Length >= 4)
        {
            int quads = Math.Min(corners.Length / 4, Batch.Capacity);
            var to = new Span<Vertex>(batch.Take(quads, material), quads * 4);
            corners[..to.Length].CopyTo(to);
            if (tint != uint.MaxValue)
                foreach (ref var corner in to)
                    corner.Color = Vertex.Multiply(corner.Color, tint);
            corners = corners[to.Length..];
            batch.Flush();
        }
        Graphics.Painted(target);
        target.IsBlank = staysBlank;
    }

    /// <summary>A whole picture into a rectangle of the target.</summary>
    public static void Picture(TargetTexture target, Texture picture, Area into, Color color)
    {
        uint c = Vertex.Pack(color);
        plain.MainTexture = picture;
        Quads(
            target,
            plain,
            [
                new Vertex(into.X, into.Y, 0, 0, c),
                new Vertex(into.MaxX, into.Y, 1, 0, c),
                new Vertex(into.X, into.MaxY, 0, 1, c),
                new Vertex(into.MaxX, into.MaxY, 1, 1, c),
            ]
        );
        plain.MainTexture = null;
    }
}
