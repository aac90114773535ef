namespace Corvel.Engine;

public static partial class DebugGui
{
    internal readonly record struct Item(
        Area Area,
        string Text,
        DebugStyle Style,
        float Size,
        Color Back,
        Texture? Texture,
        Area? Clip,
        int Window,
        int Number
    );

    /// <summary>A text ready to be drawn, kept because texts mostly stay the same from picture to picture.</summary>
    sealed class Writing
    {
        public readonly TextLayout Layout = new();
        public readonly TextQuads Quads = new();
        readonly TextSettings settings = new();
        string? text;
        DebugStyle? style;
        Vector2 room;

        public void Set(in Item item)
        {
            var size = item.Area.Size;
            if (text == item.Text && settings.Size == item.Size && room.Equals(size) && item.Style.Equals(style))
                return;
            text = item.Text;
            style = item.Style;
            room = size;
            settings.Size = item.Size;
            settings.Style = style.Bold ? FontStyle.Bold : FontStyle.Normal;
            settings.Anchor = style.Anchor;
            settings.Wraps = style.Wraps;
            settings.RichText = style.RichText;
            Layout.Set(text, settings, size);
            Quads.Forget();
        }
    }

    static readonly List<Item> items = [];
    static readonly List<Writing> writings = [];
    static readonly Material surface = new() { Name = "Developers" };
    static readonly Dictionary<Texture, Material> pictures = [];
    static Area? clip;

    internal static IReadOnlyList<Item> Items => items;

    static void Add(Area area, string text, DebugStyle style, Color back, Texture? texture = null)
    {
        items.Add(new Item(Scaled(area), text, style, style.FontSize * Scale.Y, back, texture, clip, top, items.Count));
    }

    static Area Scaled(Area area) => new(area.X * Scale.X, area.Y * Scale.Y, area.Width * Scale.X, area.Height * Scale.Y);

    static Area Common(Area a, Area b)
    {
        float left = MathF.Max(a.X, b.X);
        float low = MathF.Max(a.Y, b.Y);
        return new Area(left, low, MathF.Max(0, MathF.Min(a.MaxX, b.MaxX) - left), MathF.Max(0, MathF.Min(a.MaxY, b.MaxY) - low));
    }

    internal static unsafe void Paint()
    {
        items.Sort(static (a, b) => a.Window != b.Window ? a.Window.CompareTo(b.Window) : a.Number.CompareTo(b.Number));
        var (batch, whole) = (Batch.Shared, Engine.Window.Overlay);
        Area? seen = null;
        bool isHidden = false;
        batch.Begin(in whole);
        for (int i = 0; i < items.Count; i++)
        {
            var item = items[i];
            if (!Nullable.Equals(item.Clip, seen))
            {
                batch.Flush();
                seen = item.Clip;
                var part = whole;
                isHidden = seen is { } c && !WidgetMask.Narrow(in whole, [new(c.X, c.Y), new(c.MaxX, c.MaxY)], out part);
                batch.Begin(in part);
            }
            if (isHidden)
                continue;
            var a = item.Area;
            if (item.Back.A > 0)
                new Rectangle
                {
                    Left = a.X,
                    Bottom = a.Y,
                    Right = a.MaxX,
                    Top = a.MaxY,
                    U1 = 1,
                    V1 = 1,
                    Color = Vertex.Pack(item.Back),
                }.Write(batch.Take(1, item.Texture is { IsDestroyed: false } texture ? PictureOf(texture) : surface), in Affine.Identity);
            if (item.Text.Length == 0)
                continue;
            while (writings.Count <= i)
                writings.Add(new Writing());
            writings[i].Set(in item);
            var at = Affine.Identity;
            at.X = a.X;
            at.Y = a.MaxY;
            writings[i].Quads.Write(batch, writings[i].Layout, in at, item.Style.Color, null);
        }
        batch.Flush();
    }

    static Material PictureOf(Texture texture)
    {
        if (pictures.TryGetValue(texture, out var known))
            return known;
        foreach (var old in pictures.Keys.Where(t => t.IsDestroyed).ToList())
            pictures.Remove(old);
        return pictures[texture] = new Material { MainTexture = texture };
    }
}
