namespace Corvel.Engine;

/// <summary>Text in a scene. Its bounds are exact directly after any change.</summary>
public sealed unsafe class SceneText : Renderer
{
    string text = "";
    Font? font;
    int fontSize = 32;
    float characterSize = 1, lineSpacing = 1;
    Color color = Color.White;
    FontStyle style;
    TextAnchor anchor = TextAnchor.MiddleCenter;
    bool rich = true;

    static readonly Material plain = new() { Name = "Text" };
    readonly TextLayout layout = new();
    readonly TextSettings settings = new() { Wraps = false };
    readonly Dictionary<int, Material> materials = [];
    bool isSet;

    [Authored] public string Text { get => text; set { if (text == value) return; text = value ?? ""; Changed(); } }
    [Authored] public Font? Font { get => font == null ? Font.Default : font; set { font = value; Changed(); } }
    [Authored] public int FontSize { get => fontSize; set { fontSize = value; Changed(); } }
    [Authored] public float CharacterSize { get => characterSize; set { characterSize = value; Changed(); } }
    [Authored] public float LineSpacing { get => lineSpacing; set { lineSpacing = value; Changed(); } }
    [Authored] public Color Color { get => color; set { color = value; Changed(); } }
    [Authored] public FontStyle Style { get => style; set { style = value; Changed(); } }
    [Authored] public TextAnchor Anchor { get => anchor; set { anchor = value; Changed(); } }
    [Authored] public bool RichText { get => rich; set { rich = value; Changed(); } }

    void Changed()
    {
        isSet = false;
        DrawOrder.Report(Slot, DrawOrder.News.Looks);
    }

    void Set()
    {
        if (isSet) return;
        isSet = true;
        (settings.Font, settings.Size, settings.Style, settings.LineSpacing, settings.RichText, settings.Color, settings.Anchor) = (Font, fontSize * characterSize, style, lineSpacing, rich, Color.White, anchor);
        layout.Set(text, settings, default);
    }

    /// <summary>In local points.</summary>
    public Box LocalBounds
    {
        get
        {
            Set();
            var size = layout.Needed;
            float across = (int)anchor % 3 / 2f, down = (int)anchor / 3 / 2f;
            return Box.FromMinMax(new Vector3(-size.X * across, size.Y * down - size.Y), new Vector3(size.X * (1 - across), size.Y * down));
        }
    }

    /// <summary>Measured as if the text stood upright.</summary>
    public override Box Bounds
    {
        get
        {
            var local = LocalBounds;
            var scale = Transform.WorldScale;
            return new Box(Transform.Position + Vector3.Scale(local.Center, scale), Vector3.Scale(local.Size, new Vector3(MathF.Abs(scale.X), MathF.Abs(scale.Y), MathF.Abs(scale.Z))));
        }
    }

    internal override void Write(Batch batch)
    {
        Set();
        if (layout.Glyphs.Count == 0 || color.A <= 0) return;
        ref readonly var w = ref Transform.World;
        float grow = MathF.Max(0.1f, MathF.Sqrt(w.XX * w.XX + w.XY * w.XY));
        foreach (var g in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(layout.Glyphs))
        {
            var drawn = GlyphPages.Get(g.Font, g.Glyph, g.Size * grow, g.Style);
            if (drawn.Width == 0) continue;
            var to = batch.Take(1, On(drawn.Page));
            float x = g.X + drawn.Left / grow, y = g.Y + drawn.Bottom / grow, x1 = x + drawn.Width / grow, y1 = y + drawn.Height / grow;
            uint packed = Vertex.Pack(g.Color * color * (Drawn?.Color ?? Color.White));
            to[0] = new Vertex(w.XX * x + w.YX * y + w.X, w.XY * x + w.YY * y + w.Y, drawn.U0, drawn.V0, packed);
            to[1] = new Vertex(w.XX * x1 + w.YX * y + w.X, w.XY * x1 + w.YY * y + w.Y, drawn.U1, drawn.V0, packed);
            to[2] = new Vertex(w.XX * x + w.YX * y1 + w.X, w.XY * x + w.YY * y1 + w.Y, drawn.U0, drawn.V1, packed);
            to[3] = new Vertex(w.XX * x1 + w.YX * y1 + w.X, w.XY * x1 + w.YY * y1 + w.Y, drawn.U1, drawn.V1, packed);
        }
    }

    /// <summary>The text's own material, on the page that holds the glyph.</summary>
    Material On(int page)
    {
        var own = Drawn ?? plain;
        if (!materials.TryGetValue(page, out var material) || !ReferenceEquals(material.Shader, own.Shader) || followed != own.Version)
        {
            materials.Clear();
            materials[page] = material = new Material(own) { MainTexture = GlyphPages.TextureOf(page) };
            followed = own.Version;
        }
        return material;
    }

    uint followed;
}
