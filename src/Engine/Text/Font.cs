using HarfBuzzSharp;
using SkiaSharp;
using Shaper = HarfBuzzSharp.Font;

namespace Corvel.Engine;

[Flags]
public enum FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3 }

/// <summary>A font file. Glyphs are shaped on change and drawn once into shared pages.</summary>
public sealed class Font : Asset
{
    internal readonly SKTypeface Face;
    readonly Shaper shaper;
    readonly SKFont measured;
    const int Unit = 1024;

    Font(SKTypeface face, string file, int index)
    {
        Face = face;
        using var blob = Blob.FromFile(file);
        using var hb = new Face(blob, index);
        shaper = new Shaper(hb);
        shaper.SetFunctionsOpenType();
        shaper.SetScale(Unit * 64, Unit * 64);
        measured = new SKFont(face, Unit);
        var m = measured.Metrics;
        (Ascent, Descent, LineHeight) = (-m.Ascent / Unit, m.Descent / Unit, (m.Descent - m.Ascent + m.Leading) / Unit);
    }

    /// <summary>Fonts that help out where this one lacks a sign.</summary>
    public List<Font> Fallbacks { get; } = [];
    /// <summary>All per unit of size.</summary>
    public float Ascent { get; }
    public float Descent { get; }
    public float LineHeight { get; }

    /// <summary>What texts without a font use.</summary>
    public static Font? Default { get; set; }
    static Font() => Statics.OnReset(() => Default = null);

    internal static Font? FromFile(AssetFile file)
    {
        var face = SKTypeface.FromFile(file.File);
        if (face is null) Faults.Report(file.File, null, "this is no font");
        return face is null ? null : new Font(face, file.File, 0);
    }

    public bool Has(int codepoint) => measured.ContainsGlyph(codepoint);

    internal readonly record struct Shaped(ushort Glyph, int Cluster, float Advance, float X, float Y);

    /// <summary>Glyphs of a run that this font has, in units of size 1; clusters count from `offset`.</summary>
    internal void Shape(string text, int start, int length, int offset, List<Shaped> into)
    {
        using var buffer = new HarfBuzzSharp.Buffer();
        buffer.AddUtf16(text, start, length);
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        const float Scale = 1f / (Unit * 64);
        for (int i = 0; i < infos.Length; i++)
            into.Add(new Shaped((ushort)infos[i].Codepoint, (int)infos[i].Cluster + offset, places[i].XAdvance * Scale, places[i].XOffset * Scale, places[i].YOffset * Scale));
    }

    /// <summary>Width of one sign; a missing one adds nothing.</summary>
    public float WidthOf(char sign, float size, FontStyle style = FontStyle.Normal)
    {
        if (!Has(sign)) return 0;
        List<Shaped> one = [];
        Shape(sign.ToString(), 0, 1, 0, one);
        return one.Sum(g => g.Advance) * size;
    }

    protected internal override Asset Duplicate() => this;
}
