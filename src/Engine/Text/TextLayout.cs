/*
 * Turns a text into placed lines and glyphs in two stages, so that trying another size or width is
 * cheap. Set first has Collect cut the text by its tags and shape it into pieces, whose measures
 * are for size 1. Break then fills the lines and glyphs from those pieces for one size and width,
 * and starts afresh at each call, which lets the best fit search and Balance run it repeatedly.
 * Align comes last, because Break places everything from the upper left corner and Align shifts it
 * from there. LinkAt reads the finished result.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>A line: its part of the full text, tags included, and its room.</summary>
public record struct TextLine(int Start, int Length, float Left, float Top, float Width, float Height)
{
    internal int FirstGlyph;
    internal int GlyphCount;
}

/// <summary>One glyph: its foot on the base line, and its place in the full text. Without a colour it has the text's own.</summary>
public record struct TextGlyph(
    Font Font,
    ushort Glyph,
    float X,
    float Y,
    float Size,
    float Advance,
    FontStyle Style,
    Color? Color,
    string? Link,
    int Index
);

/// <summary>
/// Sets a text into lines for given settings and extents, without any object. The origin is the upper left of the extents, y
/// goes up. It can be used again and again.
/// </summary>
public sealed class TextLayout
{
    /// <summary>
    /// The glyph's measures are multiplied by SizeOf when lines are made. Sign is the character at
    /// the glyph's index and decides where lines may break.
    /// </summary>
    record struct Piece(Font Font, Font.Shaped Glyph, TextLook Look, char Sign);

    /// <summary>
    /// Takes up rounding, so that a line exactly as wide as its room is not broken.
    /// </summary>
    const float Slack = 0.01f;
    const int MostBalanced = 8; // lines

    readonly TextMarkup markup = new();
    readonly List<Font.Shaped> shaped = [];
    readonly List<Piece> pieces = [];
    readonly List<TextLine> lines = [];
    readonly List<TextGlyph> glyphs = [];
    /// <summary>
    /// Set by EndOfLine when a word had to be split, cleared by each Break. Both searches reject a
    /// try that sets it.
    /// </summary>
    bool isWordCut;

    /// <summary>
    /// These are the working lists themselves: the next Set refills them in place.
    /// </summary>
    public IReadOnlyList<TextLine> Lines => lines;
    public List<TextGlyph> Glyphs => glyphs;

    /// <summary>The size that was used: the settings' own, or the best fitting one.</summary>
    public float Size { get; private set; }

    /// <summary>The room of all lines.</summary>
    public Vector2 Needed { get; private set; }

    /// <summary>As wide as the lines, as high as the letters that are drawn.</summary>
    public Area Ink { get; private set; }

    public void Set(string text, TextSettings s, Vector2 extents)
    {
        pieces.Clear();
        Size = s.Size;
        // Without any font the pieces stay empty, and Break returns before it touches the null
        // font.
        if ((s.Font ?? Font.Default) is { } font)
            Collect(text, s, font);
        else
            font = null!;
        if (s.BestFit && pieces.Count > 0)
        {
            // Halves the range of whole sizes: from 10 to 40 it tries 25, then goes on with 25 to
            // 40 if that fits, or 10 to 24 if not. The smallest size is taken untested when
            // nothing larger fits.
            int low = s.SmallestSize;
            int high = Math.Max(s.SmallestSize, s.LargestSize);
            while (low < high)
            {
                // Rounded up, or else 10 and 11 would give 10 again and the loop would not end.
                int middle = (low + high + 1) / 2;
                Break(text, s, extents, font, middle);
                if (!isWordCut && Needed.X <= extents.X + Slack && Needed.Y <= extents.Y + Slack)
                    low = middle;
                else
                    high = middle - 1;
            }
            Size = low;
        }
        // The last try of the search may have been a size that did not fit, so the lines are made
        // again.
        Break(text, s, extents, font, Size);
        if (s.Wraps && lines.Count is > 1 and <= MostBalanced && !isWordCut && Across(s) == 0.5f)
            Balance(text, s, extents, font);
        Align(s, extents);
    }

    /// <summary>Centred lines become equally long, so that no word stands alone in the last one.</summary>
    void Balance(string text, TextSettings s, Vector2 extents, Font font)
    {
        int count = lines.Count;
        // Searches the narrowest width that keeps the number of lines and cuts no word. Six
        // halvings leave 1/64 of the range: for 640 wide lines it is 320 at first and 5 at the
        // end. The upper bound is a width that passed, or the present one.
        float low = Needed.X / 2;
        float high = Needed.X;
        for (int i = 0; i < 6; i++)
        {
            float middle = (low + high) / 2;
            Break(text, s, new Vector2(middle, extents.Y), font, Size);
            if (lines.Count == count && !isWordCut)
                high = middle;
            else
                low = middle;
        }
        // The last width tried may have failed; this one did not.
        Break(text, s, new Vector2(high, extents.Y), font, Size);
    }

    /// <summary>Where lines lie in their room, from 0 at the left to 1.</summary>
    static float Across(TextSettings s) => s.Alignment == TextAlignment.LikeAnchor ? (int)s.Anchor % 3 / 2f : ((int)s.Alignment - 1) / 2f;

    /// <summary>The link under a point, in the same coordinates.</summary>
    public string? LinkAt(Vector2 point)
    {
        foreach (var line in lines)
        {
            // Top is the upper edge and y goes up, so the line reaches down to Top - Height. Where
            // lines overlap, a line without a link at the point lets the next one answer.
            if (point.Y > line.Top || point.Y < line.Top - line.Height)
                continue;
            foreach (var g in CollectionsMarshal.AsSpan(glyphs).Slice(line.FirstGlyph, line.GlyphCount))
                if (g.Link is not null && point.X >= g.X && point.X <= g.X + g.Advance)
                    return g.Link;
        }
        return null;
    }

    // --- glyphs, for any size

    void Collect(string text, TextSettings s, Font font)
    {
        // Sets the tag reader back to the beginning; it keeps its place between calls of Next.
        markup.Start(s.Style);
        while (markup.Next(text, s.RichText, out int start, out int end, out var look))
            Shape(text, start, end, font, look);
    }

    /// <summary>
    /// These never reach a font: they become pieces of their own that steer the lines and draw
    /// nothing.
    /// </summary>
    static bool IsControl(char c) => c is '\n' or '\r' or '\t' or '\u200B';

    /// <summary>
    /// Splits one run of equal look into control signs and stretches that a single font can shape.
    /// An empty run adds nothing.
    /// </summary>
    void Shape(string text, int start, int end, Font font, in TextLook look)
    {
        while (start < end)
        {
            char c = text[start];
            if (IsControl(c))
            {
                // A dropped '\r' makes "\r\n" a single line end. A tab is as wide as the text
                // size: 32 units at size 32.
                if (c != '\r')
                    pieces.Add(new Piece(font, new Font.Shaped(0, start, c == '\t' ? 1 : 0, 0, 0), look, c));
                start++;
                continue;
            }
            int stop = start;
            Font? used = null;
            while (stop < end && !IsControl(text[stop]))
            {
                // A surrogate pair counts as one sign, while a lone half is looked up as the
                // replacement character. Looking no further than the end keeps a pair from
                // reaching into the next tag.
                int code =
                    stop + 1 < end && char.IsSurrogatePair(text[stop], text[stop + 1]) ? char.ConvertToUtf32(text, stop)
                    : char.IsSurrogate(text[stop]) ? 0xFFFD
                    : text[stop];
                bool isAccent =
                    stop > start
                    && CharUnicodeInfo.GetUnicodeCategory(code) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;
                var wanted = isAccent ? used : font.For(code); // an accent stays with its letter
                // The first sign never breaks, so each stretch takes at least one character and
                // the outer loop moves on.
                if (stop > start && !ReferenceEquals(wanted, used))
                    break;
                used = wanted;
                stop += code > 0xFFFF ? 2 : 1;
            }
            if (used is not null) // else no font has these signs: they show nothing and take no room
            {
                shaped.Clear();
                used.Shape(text, start, stop - start, shaped);
                foreach (var g in shaped)
                    pieces.Add(new Piece(used, g, look, text[g.Index]));
            }
            start = stop;
        }
    }

    // --- lines

    /// <summary>Scripts without spaces break between signs.</summary>
    static bool IsWide(char c) => c is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFF60';

    /// <summary>
    /// Makes all lines anew at one size. The first line's top is 0 and later ones go down into
    /// negative y; nothing is aligned yet.
    /// </summary>
    void Break(string text, TextSettings s, Vector2 extents, Font font, float size)
    {
        lines.Clear();
        glyphs.Clear();
        Needed = default;
        isWordCut = false;
        if (pieces.Count == 0)
            return;
        float top = 0;
        // The index may equal the count: after a closing '\n' one more, empty line follows.
        for (int first = 0; first <= pieces.Count; )
        {
            // Without wrapping, or without a positive width, only '\n' ends a line.
            int end = EndOfLine(first, s.Wraps && extents.X > 0 ? extents.X + Slack : float.MaxValue, size, out float width);
            float largest = 0;
            for (int i = first; i < end; i++)
                largest = MathF.Max(largest, SizeOf(pieces[i], size));
            // An empty line has no piece to measure and keeps the height of the text's own size.
            if (largest == 0)
                largest = size;
            float height = font.LineHeight * largest;
            // The first line stays even if it is too high. With extents 100 high and lines of 40,
            // the third would end at -120 and is left out with all after it.
            if (s.Truncates && lines.Count > 0 && top - height < -extents.Y - Slack)
                break;
            // Piece indices count in the full text, so the tags between two pieces fall into the
            // line's range.
            int from = first < pieces.Count ? pieces[first].Glyph.Index : text.Length;
            int to = end < pieces.Count ? pieces[end].Glyph.Index : text.Length;
            lines.Add(new TextLine(from, to - from, 0, top, width, height) { FirstGlyph = glyphs.Count });
            // All sizes in the line share one base line, set by the largest.
            Place(first, end, top - font.Ascent * largest, size);
            CollectionsMarshal.AsSpan(lines)[^1].GlyphCount = glyphs.Count - lines[^1].FirstGlyph;
            // Line spacing counts between lines but not below the last: two lines of 40 at spacing
            // 1.5 need 60 + 40 = 100.
            Needed = new Vector2(MathF.Max(Needed.X, width), height - top);
            top -= height * s.LineSpacing;
            // A '\n' is used up by the line it ends; after a wrap the next line begins with the
            // piece at the break.
            if (end < pieces.Count && pieces[end].Sign == '\n')
                first = end + 1;
            else if (end < pieces.Count)
                first = end;
            else
                break;
        }
    }

    static float SizeOf(in Piece p, float size) => p.Look.Size > 0 ? p.Look.Size : size;

    /// <summary>The piece behind the line's last one. Spaces at the end take no room.</summary>
    int EndOfLine(int first, float room, float size, out float width)
    {
        // Goes on until a sign passes the room, then returns to the last place where a break was
        // allowed. With advances of 10 and room for 45, "ab cd" passes it at the d (50), so the
        // line ends behind the space, with width 20.
        float x = 0;
        float breakWidth = 0;
        int breakAt = -1;
        width = 0;
        for (int at = first; at < pieces.Count; at++)
        {
            var p = pieces[at];
            if (p.Sign == '\n')
                return at;
            x += p.Glyph.Advance * SizeOf(p, size);
            // Spaces may stand out over the edge. The first piece is taken however narrow the room
            // is, so that Break gets on.
            if (p.Sign != ' ' && x > room && at > first)
            {
                if (breakAt < 0) // one word is longer than the line
                {
                    isWordCut = true;
                    // Pieces with the same index belong to one sign in the text. At least one
                    // piece stays in the line.
                    while (at > first + 1 && pieces[at - 1].Glyph.Index == p.Glyph.Index)
                        at--; // accents stay with their letter
                    return at;
                }
                width = breakWidth;
                return breakAt;
            }
            if (p.Sign != ' ')
                width = x;
            char next = at + 1 < pieces.Count ? pieces[at + 1].Sign : default;
            // The space after an opening « is no gap either, so the quotation mark is not left
            // behind at the line's end.
            bool isGap = p.Sign == ' ' && !HoldsItsSpace(next) && (at == first || pieces[at - 1].Sign != '«');
            if (isGap || p.Sign is '\u200B' or '-' || IsWide(p.Sign) || IsWide(next))
            {
                breakAt = at + 1;
                breakWidth = width;
            }
        }
        return pieces.Count;
    }

    /// <summary>French writes a space before these: they still belong to their word.</summary>
    static bool HoldsItsSpace(char sign) => sign is '»' or '!' or '?' or ':' or ';';

    /// <summary>
    /// Adds the glyphs of one line from x = 0. Control signs only move x on; spaces do become
    /// glyphs, so a link also answers between its words.
    /// </summary>
    void Place(int first, int end, float foot, float size)
    {
        float x = 0;
        for (int i = first; i < end; i++)
        {
            var (font, glyph, look, sign) = pieces[i];
            float own = SizeOf(pieces[i], size);
            float advance = glyph.Advance * own;
            if (!IsControl(sign))
                glyphs.Add(
                    new TextGlyph(
                        font,
                        glyph.Glyph,
                        x + glyph.X * own,
                        foot + glyph.Y * own,
                        own,
                        advance,
                        look.Style,
                        look.Color,
                        look.Link,
                        glyph.Index
                    )
                );
            x += advance;
        }
    }

    // --- places

    void Align(TextSettings s, Vector2 extents)
    {
        // Across and down place the whole block in the extents, within places each line in the
        // block. Centred in 200, a line of 60 in a block of 100 moves by 50 + 20 = 70.
        float across = (int)s.Anchor % 3 / 2f;
        float down = (int)s.Anchor / 3 / 2f;
        float within = Across(s);
        foreach (ref var line in CollectionsMarshal.AsSpan(lines))
            Move(ref line, (extents.X - Needed.X) * across + (Needed.X - line.Width) * within, (Needed.Y - extents.Y) * down);
        Measure();
        if (!s.AlignsByGeometry || Ink.Height <= 0)
            return;
        // Compares the same edge or middle of the extents and of the ink: the top for upper
        // anchors, the bottom for lower ones.
        float wanted = -extents.Y * down;
        float has = Ink.Y + Ink.Height * (1 - down);
        foreach (ref var line in CollectionsMarshal.AsSpan(lines))
            Move(ref line, 0, wanted - has);
        Ink = new Area(Ink.X, Ink.Y + wanted - has, Ink.Width, Ink.Height);
    }

    /// <summary>
    /// Line and glyphs must move together, since LinkAt finds the line first and then the glyph in
    /// it.
    /// </summary>
    void Move(ref TextLine line, float x, float y)
    {
        line.Left = line.Left + x;
        line.Top = line.Top + y;
        foreach (ref var g in CollectionsMarshal.AsSpan(glyphs).Slice(line.FirstGlyph, line.GlyphCount))
        {
            g.X = g.X + x;
            g.Y = g.Y + y;
        }
    }

    /// <summary>
    /// The width comes from the lines, the height from glyphs that have ink, so spaces don't count.
    /// It needs the final places and therefore runs after the lines were moved.
    /// </summary>
    void Measure()
    {
        float left = float.MaxValue;
        float right = float.MinValue;
        float low = float.MaxValue;
        float high = float.MinValue;
        foreach (var line in lines)
        {
            left = MathF.Min(left, line.Left);
            right = MathF.Max(right, line.Left + line.Width);
        }
        foreach (var g in glyphs)
        {
            var ink = g.Font.InkOf(g.Glyph);
            if (ink.Height > 0)
            {
                low = MathF.Min(low, g.Y + ink.Y * g.Size);
                high = MathF.Max(high, g.Y + (ink.Y + ink.Height) * g.Size);
            }
        }
        // Without lines the start values leave right below left, and the ink is empty. Lines[0] is
        // only read when a line exists.
        Ink = right > left ? new Area(left, high > low ? low : lines[0].Top, right - left, MathF.Max(0, high - low)) : default;
    }
}
