/*
 * Keeps a laid out text as rectangles on glyph pages and writes them into a batch. Collect builds
 * the rectangles in layout units, and Write turns them into vertices with the world transform, so
 * moving or turning a text needs no new glyphs. They are built again when the pixel scale or the
 * generation of the glyph pages differs, or after Forget. Write does not notice a changed layout
 * by itself: Forget must be called first.
 */
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>A laid out text, ready to be drawn at a scale. Scene texts and widgets share it.</summary>
sealed unsafe class TextQuads
{
    struct Quad
    {
        public GlyphPage Page;
        public float Left;
        public float Bottom;
        public float Right;
        public float Top;
        public float U0;
        public float V0;
        public float U1;
        public float V1;
        public Color? Color;
    }

    readonly List<Quad> quads = [];
    /// <summary>
    /// One copy of the given material for each page, valid only for the model and version noted
    /// below.
    /// </summary>
    readonly List<(GlyphPage Page, Material Material)> own = [];
    Material? model;
    uint modelVersion;
    float scale;
    /// <summary>
    /// The page generation that the rectangles belong to; -1 asks for new ones.
    /// </summary>
    int generation = -1;

    /// <summary>The layout has changed.</summary>
    public void Forget() => generation = -1;

    /// <summary>Glyphs are drawn for the real pixels that a unit of the layout takes in this picture.</summary>
    public void Write(Batch batch, TextLayout layout, in Affine world, Color color, Material? material)
    {
        // The length of the transformed up axis, which turning does not change. An up axis of
        // length 2 at 1.5 pixels per unit gives 3.
        float pixels = MathF.Sqrt(world.YX * world.YX + world.YY * world.YY) * batch.PixelsPerUnit;
        if (pixels <= 0 || layout.Glyphs.Count == 0)
            return;
        if (scale != pixels)
            generation = -1;
        if (generation != GlyphPages.Generation)
            Collect(layout, pixels);
        uint plain = Vertex.Pack(color);
        GlyphPage? page = null;
        Material on = null!;
        foreach (ref readonly var q in CollectionsMarshal.AsSpan(quads))
        {
            // The material is looked up only where the page changes. Quads always have a page, so
            // the first one sets it.
            if (!ReferenceEquals(q.Page, page))
                on = On(page = q.Page, material);
            // A tag's colour replaces the text's but fades with it: alpha 0.5 in both gives 0.25.
            uint tint = q.Color is { } c ? Vertex.Pack(c.WithAlpha(c.A * color.A)) : plain;
            var to = batch.Take(1, on);
            // Each corner is the sum of a part from its left or right edge and a part from its
            // lower or upper one; the shift is in the first part only.
            float leftX = q.Left * world.XX + world.X;
            float leftY = q.Left * world.XY + world.Y;
            float rightX = q.Right * world.XX + world.X;
            float rightY = q.Right * world.XY + world.Y;
            float lowX = q.Bottom * world.YX;
            float lowY = q.Bottom * world.YY;
            float highX = q.Top * world.YX;
            float highY = q.Top * world.YY;
            to[0] = new Vertex(leftX + lowX, leftY + lowY, q.U0, q.V0, tint);
            to[1] = new Vertex(rightX + lowX, rightY + lowY, q.U1, q.V0, tint);
            to[2] = new Vertex(leftX + highX, leftY + highY, q.U0, q.V1, tint);
            to[3] = new Vertex(rightX + highX, rightY + highY, q.U1, q.V1, tint);
        }
    }

    void Collect(TextLayout layout, float pixels)
    {
        scale = pixels;
        // The generation is noted before glyphs are fetched, as fetching may change it and make
        // earlier quads stale. If the second try is overtaken too, the numbers still differ and
        // the next Write collects again.
        for (int tries = 0; tries < 2 && generation != GlyphPages.Generation; tries++) // the pages may run full meanwhile and begin anew
        {
            quads.Clear();
            generation = GlyphPages.Generation;
            foreach (ref readonly var g in CollectionsMarshal.AsSpan(layout.Glyphs))
                Add(in g, GlyphPages.StepOf(g.Size * pixels));
        }
    }

    void Add(in TextGlyph g, int size)
    {
        var drawn = GlyphPages.Get(g.Font, g.Glyph, size, g.Style);
        if (drawn.Page is null)
            return;
        // Brings the drawn pixels back to layout units: size 32 drawn at 64 gives 0.5, so a
        // picture 20 pixels wide takes 10 units.
        float f = g.Size / size;
        float left = g.X + drawn.Left * f;
        float bottom = g.Y + drawn.Bottom * f;
        quads.Add(
            new Quad
            {
                Page = drawn.Page,
                Left = left,
                Bottom = bottom,
                Right = left + drawn.Width * f,
                Top = bottom + drawn.Height * f,
                U0 = drawn.U0,
                V0 = drawn.V0,
                U1 = drawn.U1,
                V1 = drawn.V1,
                Color = g.Color,
            }
        );
    }

    /// <summary>The text's own material with the page's glyphs.</summary>
    Material On(GlyphPage page, Material? material)
    {
        if (material is null)
            return page.Plain;
        // Copies don't follow later changes of their model, so another material or version
        // discards them all.
        if (!ReferenceEquals(material, model) || material.Version != modelVersion)
        {
            own.Clear();
            model = material;
            modelVersion = material.Version;
        }
        foreach (var (its, made) in own)
            if (ReferenceEquals(its, page))
                return made;
        // A material has one main texture, so each page needs its own copy; keeping it saves
        // making one at each Write.
        var copy = new Material(material) { MainTexture = page };
        own.Add((page, copy));
        return copy;
    }
}
