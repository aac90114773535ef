using System.Globalization;

namespace Corvel.Engine;

public enum TextAnchor { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight }

/// <summary>How a text is set; copied field by field.</summary>
[Authored]
public sealed class TextSettings
{
    public Font? Font;
    public float Size = 32;
    public FontStyle Style;
    public float LineSpacing = 1;
    public bool RichText = true, BestFit, Wraps = true, Truncates, AlignsByGeometry;
    public int SmallestSize = 10, LargestSize = 40;
    public TextAnchor Anchor;
    public Color Color = Color.White;

    public TextSettings Copy() => (TextSettings)MemberwiseClone();
}

public readonly record struct TextLine(int Start, int Length, float Width, float Top, float Height);

/// <summary>One glyph of a laid out text: its foot on the base line, in points.</summary>
public readonly record struct TextGlyph(Font Font, ushort Glyph, float X, float Y, float Size, FontStyle Style, Color Color, int Index, string? Link);

/// <summary>Sets a text into lines for given settings and a width, without any object. Indexes count in the full text, tags included.</summary>
public sealed class TextLayout
{
    struct Mark
    {
        public FontStyle Style;
        public float Size;
        public Color Color;
        public string? Link;
    }

    readonly record struct Piece(Font Font, Font.Shaped Glyph, Mark Mark, int Index, char Sign);

    readonly List<Piece> pieces = [];
    readonly List<TextLine> lines = [];
    readonly List<TextGlyph> glyphs = [];
    readonly List<Font.Shaped> shaped = [];

    public IReadOnlyList<TextLine> Lines => lines;
    public List<TextGlyph> Glyphs => glyphs;
    /// <summary>The size that was used: the settings' own, or the best fitting one.</summary>
    public float Size { get; private set; }
    public Vector2 Needed { get; private set; }

    /// <summary>Origin at the upper left of the extents, y upwards.</summary>
    public void Set(string text, TextSettings s, Vector2 extents)
    {
        Size = s.Size;
        if (!s.BestFit) { SetAt(text, s, extents, s.Size); return; }
        int low = s.SmallestSize, high = Math.Max(s.SmallestSize, s.LargestSize);
        while (low < high)
        {
            int middle = (low + high + 1) / 2;
            SetAt(text, s, extents, middle);
            if (Needed.X <= extents.X + 0.01f && Needed.Y <= extents.Y + 0.01f) low = middle;
            else high = middle - 1;
        }
        SetAt(text, s, extents, Size = low);
    }

    void SetAt(string text, TextSettings s, Vector2 extents, float size)
    {
        pieces.Clear();
        lines.Clear();
        glyphs.Clear();
        Needed = default;
        if ((s.Font ?? Font.Default) is not { } font || string.IsNullOrEmpty(text)) return;
        Collect(text, s, font, size);
        Break(text, s, extents, font, size);
    }

    void Collect(string text, TextSettings s, Font font, float size)
    {
        var mark = new Mark { Style = s.Style, Size = size, Color = s.Color };
        var open = new Stack<(string Tag, Mark Before)>();
        int start = 0;
        for (int i = 0; i <= text.Length; i++)
        {
            int end = i;
            string? tag = null;
            if (i < text.Length)
            {
                if (!s.RichText || text[i] != '<' || text.IndexOf('>', i) is not (> 0 and var close)) continue;
                tag = text[(i + 1)..close];
                if (!Apply(tag, ref mark, open, size, out var before)) continue;
                Run(text, start, end, font, before);
                start = close + 1;
                i = close;
                continue;
            }
            Run(text, start, end, font, mark);
        }
    }

    static bool Apply(string tag, ref Mark mark, Stack<(string, Mark)> open, float size, out Mark before)
    {
        before = mark;
        if (tag.StartsWith('/'))
        {
            if (open.Count == 0 || open.Peek().Item1 != tag[1..]) return false;
            mark = open.Pop().Item2;
            return true;
        }
        int equals = tag.IndexOf('=');
        string name = equals < 0 ? tag : tag[..equals], value = equals < 0 ? "" : tag[(equals + 1)..].Trim('"');
        var next = mark;
        switch (name)
        {
            case "b": next.Style |= FontStyle.Bold; break;
            case "i": next.Style |= FontStyle.Italic; break;
            case "size" when float.TryParse(value, CultureInfo.InvariantCulture, out float n): next.Size = n; break;
            case "color" when ColorOf(value) is { } c: next.Color = c.WithAlpha(c.A * mark.Color.A); break;
            case "link": next.Link = value; break;
            default: return false; // shown as text
        }
        open.Push((name, mark));
        mark = next;
        return true;
    }

    static Color? ColorOf(string value) => value switch
    {
        "red" => Color.Red, "green" => new Color(0, 0.5f, 0), "blue" => Color.Blue, "white" => Color.White, "black" => Color.Black, "yellow" => Color.Yellow,
        "cyan" => Color.Cyan, "magenta" => Color.Magenta, "grey" or "gray" => Color.Gray, "orange" => new Color(1, 0.65f, 0), "lime" => Color.Green,
        _ => value.StartsWith('#') && Color.TryParse(value, out var c) ? c : null,
    };

    void Run(string text, int start, int end, Font font, Mark mark)
    {
        while (start < end)
        {
            if (text[start] is '\n' or '\r' or '\u200B' or '\t')
            {
                if (text[start] != '\r') pieces.Add(new Piece(font, new Font.Shaped(0, start, text[start] == '\t' ? 1 : 0, 0, 0), mark, start, text[start]));
                start++;
                continue;
            }
            int stop = start;
            Font? used = null;
            while (stop < end && text[stop] is not ('\n' or '\r' or '\u200B' or '\t'))
            {
                int code = char.IsSurrogatePair(text, Math.Min(stop, text.Length - 2)) && stop < text.Length - 1 ? char.ConvertToUtf32(text, stop) : text[stop];
                bool joins = CharUnicodeInfo.GetUnicodeCategory(text, stop) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;
                var wanted = joins && used is not null ? used : font.Has(code) ? font : font.Fallbacks.Find(f => f.Has(code)) ?? font;
                if (used is not null && !ReferenceEquals(wanted, used)) break;
                used = wanted;
                stop += code > 0xFFFF ? 2 : 1;
            }
            shaped.Clear();
            used!.Shape(text, start, stop - start, 0, shaped);
            bool countsFromRun = shaped.Count > 0 && shaped.TrueForAll(g => g.Cluster < stop - start) && start > 0;
            foreach (var g in shaped)
            {
                int index = countsFromRun ? g.Cluster + start : Math.Max(g.Cluster, start);
                pieces.Add(new Piece(used, g, mark, index, text[Math.Min(index, text.Length - 1)]));
            }
            start = stop;
        }
    }

    /// <summary>Scripts without spaces break between signs.</summary>
    static bool IsWide(char c) => c is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFF60';

    void Break(string text, TextSettings s, Vector2 extents, Font font, float size)
    {
        float y = 0, widest = 0;
        int first = 0;
        while (first <= pieces.Count)
        {
            float width = 0, inked = 0;
            int at = first, breakAt = -1;
            float breakWidth = 0;
            bool hard = false;
            for (; at < pieces.Count; at++)
            {
                var p = pieces[at];
                if (p.Sign == '\n') { hard = true; break; }
                float advance = p.Glyph.Advance * p.Mark.Size;
                if (s.Wraps && extents.X > 0 && width + advance > extents.X + 0.01f && p.Sign != ' ' && at > first)
                {
                    if (breakAt < 0) (breakAt, breakWidth) = (at, inked);
                    break;
                }
                width += advance;
                if (p.Sign != ' ') inked = width;
                if (p.Sign is ' ' or '\u200B' or '-' || IsWide(p.Sign) || at + 1 < pieces.Count && IsWide(pieces[at + 1].Sign)) (breakAt, breakWidth) = (at + 1, inked);
            }
            int end = hard || at >= pieces.Count ? at : breakAt;
            float lineWidth = hard || at >= pieces.Count ? inked : breakWidth;
            float largest = size;
            for (int i = first; i < end; i++) largest = MathF.Max(largest, pieces[i].Mark.Size);
            float height = font.LineHeight * largest * s.LineSpacing;
            if (s.Truncates && lines.Count > 0 && y + height > extents.Y + 0.01f) break;
            int from = first < pieces.Count ? pieces[first].Index : text.Length, to = end < pieces.Count ? pieces[end].Index : text.Length;
            lines.Add(new TextLine(from, to - from, lineWidth, -y, height));
            float x = 0, foot = -y - font.Ascent * largest;
            for (int i = first; i < end; i++)
            {
                var p = pieces[i];
                if (p.Sign is not ('\u200B' or '\t')) glyphs.Add(new TextGlyph(p.Font, p.Glyph.Glyph, x + p.Glyph.X * p.Mark.Size, foot + p.Glyph.Y * p.Mark.Size, p.Mark.Size, p.Mark.Style, p.Mark.Color, p.Index, p.Mark.Link));
                x += p.Glyph.Advance * p.Mark.Size;
            }
            y += height;
            widest = MathF.Max(widest, lineWidth);
            first = hard ? end + 1 : end;
            if (!hard && end >= pieces.Count) break;
        }
        Needed = new Vector2(widest, y);
        Align(s.Anchor, extents);
    }

    void Align(TextAnchor anchor, Vector2 extents)
    {
        float across = (int)anchor % 3 / 2f, down = (int)anchor / 3 / 2f;
        float dy = -(extents.Y - Needed.Y) * down;
        int line = 0;
        for (int i = 0; i < glyphs.Count; i++)
        {
            while (line + 1 < lines.Count && glyphs[i].Index >= lines[line + 1].Start) line++;
            var g = glyphs[i];
            glyphs[i] = g with { X = g.X + (extents.X - lines[line].Width) * across, Y = g.Y + dy };
        }
        for (int i = 0; i < lines.Count; i++) lines[i] = lines[i] with { Top = lines[i].Top + dy };
    }
}
