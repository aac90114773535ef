using HarfBuzzSharp;
using SkiaSharp;
using Shaper = HarfBuzzSharp.Font;

namespace Corvel.Engine;

[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldAndItalic = 3,
}

/// <summary>A font file. All measures are per unit of size.</summary>
public sealed class Font : Asset
{
    const int Unit = 1024;
    const int Common = 32; // size
    const float TallestLine = 1.25f; // fonts of several scripts keep room that most texts never use

    static readonly HashSet<int> missing = [];
    static Font? chosen;
    static Font[]? shipped;

    internal readonly SKTypeface Face;
    readonly Shaper shaper;
    readonly HarfBuzzSharp.Buffer buffer = new();
    readonly SKFont measured;
    readonly Dictionary<ushort, Area> inks = [];
    readonly Dictionary<char, float> widths = [];

    static Font() =>
        Statics.OnReset(() =>
        {
            chosen = null;
            shipped = null;
            missing.Clear();
        });

    Font(SKTypeface face, string file)
    {
        Face = face;
        using var blob = Blob.FromFile(file);
        using var hb = new Face(blob, 0);
        shaper = new Shaper(hb);
        shaper.SetFunctionsOpenType();
        shaper.SetScale(Unit * 64, Unit * 64);
        measured = new SKFont(face, Unit)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
        };
        var m = measured.Metrics;
        LineHeight = MathF.Min(TallestLine, (m.Descent - m.Ascent + m.Leading) / Unit);
        float capitals = (m.CapHeight > 0 ? m.CapHeight : -m.Ascent * 0.7f) / Unit;
        Ascent = (LineHeight + capitals) / 2; // capitals stand in the middle of a line, so that words stand in the middle of buttons
    }

    /// <summary>From the top of a line down to the line that its letters stand on.</summary>
    public float Ascent { get; }
    public float LineHeight { get; }

    /// <summary>What texts without a font use: the first of the folder "Fonts", until another one is set.</summary>
    public static Font? Default
    {
        get => chosen ??= Shipped.FirstOrDefault();
        set => chosen = value;
    }

    /// <summary>They help each other out in this order.</summary>
    static Font[] Shipped => shipped ??= [.. Assets.AllAt<Font>("Fonts")];

    internal static Font? FromFile(AssetFile file)
    {
        var face = SKTypeface.FromFile(file.File);
        if (face is null)
            Faults.Report(file.File, null, "this is no font");
        return face is null ? null : new Font(face, file.File);
    }

    /// <summary>Draws a sign that nobody sees: the first text then need not wait for what all texts share.</summary>
    public void Prepare()
    {
        if (!Graphics.Device.IsReal)
            return;
        List<Shaped> one = [];
        Shape("a", 0, 1, one);
        _ = GlyphPages.Generation; // else the page counts as one of an earlier device
        GlyphPages.Get(this, one[0].Glyph, Common, FontStyle.Normal);
    }

    public bool Has(int codepoint) => measured.ContainsGlyph(codepoint);

    /// <summary>This font or the next one that has the sign; none, and a line in the log, when nobody has it.</summary>
    internal Font? For(int codepoint)
    {
        if (Has(codepoint))
            return this;
        foreach (var other in Shipped)
            if (other.Has(codepoint))
                return other;
        if (missing.Add(codepoint))
            Log.Warning($"No font has the sign '{char.ConvertFromUtf32(codepoint)}' (U+{codepoint:X4}).", this);
        return null;
    }

    internal readonly record struct Shaped(ushort Glyph, int Index, float Advance, float X, float Y);

    /// <summary>Adds the glyphs of a part of the text, with their places in the text.</summary>
    internal void Shape(string text, int start, int length, List<Shaped> into)
    {
        const float Scale = 1f / (Unit * 64);
        buffer.ClearContents();
        buffer.AddUtf16(text, start, length);
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (int i = 0; i < infos.Length; i++)
            into.Add(
                new Shaped(
                    (ushort)infos[i].Codepoint,
                    (int)infos[i].Cluster,
                    places[i].XAdvance * Scale,
                    places[i].XOffset * Scale,
                    places[i].YOffset * Scale
                )
            );
    }

    /// <summary>The drawn part of a glyph around its foot; nothing for a space.</summary>
    internal Area InkOf(ushort glyph)
    {
        if (inks.TryGetValue(glyph, out var ink))
            return ink;
        using var path = measured.GetGlyphPath(glyph);
        if (path is { IsEmpty: false } && path.TightBounds is var b)
            ink = new Area(b.Left / Unit, -b.Bottom / Unit, b.Width / Unit, b.Height / Unit);
        return inks[glyph] = ink;
    }

    /// <summary>Width of one sign; a missing one adds nothing.</summary>
    public float WidthOf(char sign, float size, FontStyle style = FontStyle.Normal)
    {
        if (widths.TryGetValue(sign, out float width))
            return width * size;
        if (Has(sign))
        {
            List<Shaped> one = [];
            Shape(sign.ToString(), 0, 1, one);
            foreach (var glyph in one)
                width += glyph.Advance;
        }
        return (widths[sign] = width) * size;
    }

    protected internal override Asset Duplicate() => this;
}
