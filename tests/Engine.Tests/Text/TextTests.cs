/*
 * Checks how text is laid out in a box and how it is measured and drawn as part of a scene. Set
 * builds fresh settings, lets the test change them, lays the string out and hands back the layout
 * whose lines, glyphs and ink are compared. Write makes a scene text instead, for tests about
 * bounds and pixels. xUnit makes a new instance for each test, so the host and the content root
 * are set up before it and the host is disposed after it.
 */
using System.Runtime.CompilerServices;

namespace Corvel.Engine.Tests.Writing;

public sealed class TextTests : IDisposable
{
    readonly TestHost host = new();

    /// <summary>
    /// Three steps up from tests/Engine.Tests/Text lie the root folder and its content, so the
    /// fonts are found whatever the working directory is.
    /// </summary>
    public TextTests() => Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The compiler fills in the path of the calling source file, so it has to be called without an
    /// argument.
    /// </summary>
    static string Here([CallerFilePath] string path = "") => path;

    /// <summary>
    /// A width of 0 sets no limit, so such a text breaks only at its own newlines. The change runs
    /// before the layout is made, because the layout reads the settings then.
    /// </summary>
    static TextLayout Set(string text, float width = 0, Action<TextSettings>? change = null, float height = 200)
    {
        var s = new TextSettings();
        change?.Invoke(s);
        var layout = new TextLayout();
        layout.Set(text, s, new Vector2(width, height));
        return layout;
    }

    static SceneText Write(string text)
    {
        var made = new SceneObject("t").Add<SceneText>();
        made.Text = text;
        return made;
    }

    /// <summary>
    /// Expected lines are joined with |. They are cut from the raw text by Start and Length, so
    /// tags stay in them, and only the newline at a line's end is trimmed. "a\n\nb\n" thus gives
    /// four lines, the second and the last one empty.
    /// </summary>
    [Theory]
    [InlineData("two <b>round</b> eggs\nmilk", 130, "two <b>|round</b> |eggs|milk")] // places count in the full text
    [InlineData("butter\u200Bmilk", 120, "butter\u200B|milk")]
    [InlineData("buttermilk and flour", 0, "buttermilk and flour")]
    [InlineData("buttermilk", 100, "butter|milk")] // one word too long
    [InlineData("two  eggs", 70, "two  |eggs")]
    [InlineData("les « bons » œufs !", 125, "les |« bons » |œufs !")] // as French is printed
    [InlineData("a\n\nb\n", 100, "a||b|")]
    [InlineData("a < b > c <u>d</u>", 0, "a < b > c <u>d</u>")]
    [InlineData("", 100, "")]
    public void Lines_break_where_they_may(string text, float width, string lines) =>
        Assert.Equal(lines, string.Join('|', Set(text, width).Lines.Select(l => text.Substring(l.Start, l.Length).TrimEnd('\n'))));

    [Fact]
    public void Accents_stay_with_their_letters_and_missing_signs_show_nothing()
    {
        // FormD splits each accented letter into a letter and a combining mark; both spellings
        // must end in the same glyphs.
        Assert.Equal(
            Set("Crème brûlée").Glyphs.Select(g => g.Glyph),
            Set("Crème brûlée".Normalize(System.Text.NormalizationForm.FormD)).Glyphs.Select(g => g.Glyph)
        );
        // A sign without a glyph takes no width, but its code point is logged.
        Assert.Equal(Set("ab").Needed.X, Set("a\u4E2Db").Needed.X, 2); // no shipped font has it
        Assert.Contains(host.Lines, l => l.Text.Contains("U+4E2D"));
        Assert.Equal((0, true), (Font.Default!.WidthOf('\u4E2D', 32), Font.Default.WidthOf('W', 32) > Font.Default.WidthOf('i', 32)));
        var nunito = Assets.ByPath<Font>("Fonts/Nunito-Bold")!;
        // First throws if no letter of this Cyrillic range is only in the second font, so the test
        // depends on what the shipped fonts cover.
        char lent = Enumerable.Range(0x400, 0x60).Select(i => (char)i).First(c => nunito.Has(c) && !Font.Default.Has(c)); // letters that only the second font has
        Assert.Same(nunito, Assert.Single(Set(lent.ToString()).Glyphs).Font);
    }

    [Fact]
    public void Tags_change_single_letters()
    {
        var glyphs = Set("a<b>b<i>c</i></b><color=#FF0000>d</color><size=64>e</size><link=shop>f</link></b>").Glyphs;
        Assert.Equal((FontStyle.Normal, FontStyle.Bold, FontStyle.BoldAndItalic), (glyphs[0].Style, glyphs[1].Style, glyphs[2].Style));
        Assert.Equal(((Color?)null, Color.Red, 64, "shop"), (glyphs[0].Color, glyphs[3].Color, glyphs[4].Size, glyphs[5].Link));
        // Six letters and the four signs of the stray closing tag make 10.
        Assert.Equal(10, glyphs.Count); // the last tag closes nothing: it is text
        var layout = Set("go to <link=\"shop\">the shop</link> now");
        var link = layout.Glyphs.Find(g => g.Link is not null);
        // Two units right of the link's first glyph hits the link; five units left of it lands in
        // the space before, which has none.
        Assert.Equal(
            ("shop", null),
            (layout.LinkAt(new Vector2(link.X + 2, link.Y + 5)), layout.LinkAt(new Vector2(link.X - 5, link.Y + 5)))
        );
    }

    [Fact]
    public void The_best_size_is_the_largest_that_fits_without_cutting_words()
    {
        var fit = Set("Yuzette's Kitchen", 150, s =>
        {
            s.BestFit = true;
            s.LargestSize = 90;
        });
        Assert.Equal((2, true), (fit.Lines.Count, fit.Needed.X <= 150.01f));
        // One size more and a word no longer fits in 150, so it is cut and a third line appears.
        // That proves the found size is the largest.
        Assert.True(Set("Yuzette's Kitchen", 150, s => s.Size = fit.Size + 1).Lines.Count > 2);
        // Nothing fits in a width of 5, so the search ends at its lower limit, 10.
        Assert.Equal(10, Set("Yuzette's Kitchen", 5, s => s.BestFit = true).Size);
        Assert.Equal(2, Set("a\nb\nc\nd", 100, s => s.Truncates = true, 85).Lines.Count);
    }

    [Fact]
    public void Texts_stand_at_their_anchor()
    {
        foreach (var anchor in Enum.GetValues<TextAnchor>())
        {
            var layout = Set("Hp", 300, s =>
            {
                s.Anchor = anchor;
                s.AlignsByGeometry = true;
            });
            // Anchors count row by row in threes. Value 5 gives 5 % 3 / 2 = 1 across and 5 / 3 / 2
            // = 0.5 down: the right edge at half height. The division by 3 must stay a
            // whole-number one.
            float across = (int)anchor % 3 / 2f;
            float down = (int)anchor / 3 / 2f;
            Assert.Equal(300 * across, layout.Ink.X + layout.Ink.Width * across, 2);
            // Y points up, so the box reaches from 0 down to -200 and Ink.Y is the lower edge of
            // the ink.
            Assert.Equal(-200 * down, layout.Ink.Y + layout.Ink.Height * (1 - down), 2);
        }
        var lines = Set("long line\nab", 0, s =>
        {
            s.Anchor = TextAnchor.UpperCenter;
            s.Alignment = TextAlignment.Right;
        }).Lines;
        // The anchor places the block, the alignment places lines inside it: right edges meet
        // although the block is centred.
        Assert.Equal(lines[0].Left + lines[0].Width, lines[1].Left + lines[1].Width, 2);
        var capitals = Write("MIX").Bounds;
        Assert.Equal(0, capitals.Center.Y, 0); // in the middle of a button
    }

    [Fact]
    public void Scene_text_is_measured_at_once_and_grows_evenly()
    {
        var text = Write("Cupcake");
        // The object is inactive and no frame runs, so the bounds must be worked out when they are
        // asked for.
        text.Owner.Active = false;
        float width = text.Bounds.Size.X;
        text.CharacterSize = 2;
        Assert.Equal(width * 2, text.Bounds.Size.X, 2);
        text.Text = "<color=red>Cupcake</color>";
        Assert.Equal(width * 2, text.Bounds.Size.X, 2);
        Assert.Equal(0, text.Bounds.Center.X, 2);
        // Half the scale undoes the doubled character size, and the height scale leaves the width
        // alone.
        text.Transform.LocalScale = new Vector3(0.5f, 3, 1);
        Assert.Equal(width, text.Bounds.Size.X, 2);
        text.Text = " ";
        Assert.Equal(Vector3.Zero, text.Bounds.Size);
    }

    [PictureFact]
    public void Letters_are_drawn_at_real_pixels_and_their_pages_do_not_grow_without_end()
    {
        using var window = new GameWindow("Test", 1024, 768, offscreen: true);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -100);
        camera.Background = Color.White;
        var text = Write("HI");
        text.Color = Color.Black;
        text.FontSize = 100;
        FrameLoop.Run();
        var picture = Window.LastPicture().Read();
        int left = int.MaxValue;
        int right = 0;
        int low = int.MaxValue;
        int high = 0;
        for (int y = 0; y < 768; y++)
        for (int x = 0; x < 1024; x++)
            if (picture[x, y].R < 128)
            {
                // Right and high lie one past the last dark pixel, so that differences give sizes
                // without adding 1.
                left = Math.Min(left, x);
                right = Math.Max(right, x + 1);
                low = Math.Min(low, y);
                high = Math.Max(high, y + 1);
            }
        var bounds = text.Bounds;
        Assert.InRange(high - low - bounds.Size.Y, -1.5f, 1.5f);
        Assert.InRange((high + low) / 2f - 384 - bounds.Center.Y, -1, 1);
        // The camera looks at the origin, so column 512 is x = 0, and one unit is one pixel.
        Assert.True(left >= 512 + bounds.Min.X - 1 && right <= 512 + bounds.Max.X + 1 && right - left > bounds.Size.X * 0.8f);
        long before = Graphics.TextureCount;
        text.Text = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
        // 196 sizes of 26 letters would need many pages if old glyphs were kept for good.
        for (int size = 8; size < 400; size += 2)
        {
            text.FontSize = size;
            FrameLoop.Run();
        }
        host.Frames(2);
        // Collecting, finalizing and one more frame let dropped textures go before they are
        // counted.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        FrameLoop.Run();
        Assert.InRange(Graphics.TextureCount - before, 0, 8);
    }
}
