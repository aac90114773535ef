/*
 * Checks text on the canvas and in the scene: localized values and styles, line breaking, blocks
 * that mix text with pictures, curved text, style colours, fades and font scaling. The constructor
 * registers texts as the localization service, and tests change its content, locale or font to see
 * what the components make of it. Layout and line breaking are done during a frame, so most tests
 * call host.Frame before they read a result. Pools and private fields are filled in by name before
 * the object that needs them is used.
 */
using Corvel.Localization.Assets;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.UI;
using Corvel.UI.Components;
using Corvel.UI.Components.Text;

namespace Corvel.Framework.Tests.Interface;

public sealed class CanvasTextTests : IDisposable
{
    readonly TestHost host = new();
    readonly Texts texts = new();
    readonly SceneObject canvas = new SceneObject("Canvas").Add<WidgetCanvas>().Owner;

    public CanvasTextTests() => CoreServices.Set<ILocalizationService>(texts);

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The compiler fills in the path of this source file when the argument is left out. Three
    /// folders up from its directory lies the content folder, so these tests need the sources to be
    /// where they were compiled.
    /// </summary>
    static string Here([System.Runtime.CompilerServices.CallerFilePath] string file = "") => file;

    CUIText Text(float width = 1000)
    {
        var text = new SceneObject("Text", canvas).Add<CUIText>();
        text.Rect.SizeDelta = new Vector2(width, 400);
        text.Settings = new TextSettings { Size = 40 };
        return text;
    }

    /// <summary>
    /// The text holds a zero-width space between a and b. For zh-Hant it disappears, for the others
    /// it is shown as a real space. Bold is withheld for zh-Hant and ja and kept for fr and for no
    /// locale at all.
    /// </summary>
    [Theory]
    [InlineData("zh-Hant", "ab", FontStyle.Normal)]
    [InlineData("fr", "a b", FontStyle.Bold)]
    [InlineData("ja", "a b", FontStyle.Normal)]
    [InlineData(null, "a b", FontStyle.Bold)]
    public void Permitted_breaks_are_spaces_where_a_language_has_them(string? locale, string shown, FontStyle style)
    {
        var text = Text();
        text.FontStyle = FontStyle.Bold;
        if (locale is not null)
            texts.Locale = Locale.Parse(locale);
        texts.Content["KEY"] = "a\u200Bb";
        text.LocalizationKey = "KEY";
        Assert.Equal((shown, style), (text.Value, text.FontStyle));
        texts.Content["KEY"] = "c";
        // Assigning a locale makes the text read its content again. Bold comes back even after
        // zh-Hant or ja showed Normal, so the authored style has to be remembered apart from the
        // one shown.
        texts.Locale = Locale.Parse("fr");
        Assert.Equal(("c", FontStyle.Bold), (text.Value, text.FontStyle));
        text.Owner.Active = false;
        texts.Content["KEY"] = "d";
        // An inactive text does not follow the change, and keeps "c" although the content is now
        // "d".
        texts.Locale = Locale.Parse("fr");
        Assert.Equal("c", text.Value);
    }

    /// <summary>
    /// With room for three signs "mmm,m" would break just before the comma, so the last m moves
    /// down with it. The same goes for two marks in a row. Nothing changes where only one sign
    /// fits, where the mark opens the text, or where the break was written by the author.
    /// </summary>
    [Theory]
    [InlineData(3, "mmm,m", "mm\nm,m")]
    [InlineData(3, "mmm,;m", "mm\nm,;m")]
    [InlineData(1, "m,m", "m,m")] // no room for two
    [InlineData(3, ",mm", ",mm")]
    [InlineData(3, "m\n,m", "m\n,m")]
    public void Closing_marks_do_not_begin_a_line(int signs, string value, string expected)
    {
        texts.Locale = Locale.Parse("zh");
        Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));
        // The width is that of the given number of m at size 40, the size that Text sets, plus 1
        // so that rounding does not push the last one out.
        var text = Text(signs * Font.Default!.WidthOf('m', 40) + 1);
        text.Value = value;
        host.Frame();
        Assert.Equal(expected, text.Value);
    }

    [Fact]
    public void Blocks_mix_lines_and_pictures_and_use_them_again()
    {
        Directory.CreateDirectory(Path.Combine(host.DataFolder, "content", "Images"));
        File.WriteAllBytes(
            Path.Combine(host.DataFolder, "content", "Images", "Logo.png"),
            Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==")
        );
        Assets.AddRoot(Path.Combine(host.DataFolder, "content"));
        // The block stays inactive until both pools are set, so the content component does not
        // start without them.
        var block = new SceneObject("Block", canvas) { Active = false };
        block.Add<WidgetRect>();
        var content = block.Add<CUITextContent>();
        var pool = new SceneObject("Texts", canvas).Add<CUITextPool>();
        TestHost.Author(content, "_textPool", pool);
        TestHost.Author(content, "_imagePool", new SceneObject("Images", canvas).Add<CUIImagePool>());
        block.Active = true;
        int completed = 0;
        content.LayoutCompleted += () => completed++;

        content.Value = "Title\n<IMG SRC='Images/Logo.png'/>\nText\n<img src='Images/None.png'/>";
        // The picture that exists becomes a child named after its file, and the missing one leaves
        // no child. Tag and attribute work in either case and with single quotes.
        Assert.Equal(["Text", "Logo", "Text"], block.Children.Select(c => c.Name));
        Assert.Equal(TextAnchor.MiddleCenter, block.Children[0].Get<CUIText>()!.Anchor);
        host.Frame();
        Assert.Equal(1, completed);
        content.Value = "";
        Assert.Empty(block.Children);
        content.Value = "One";
        // The first value needed two texts. They went back to the pool when the value was emptied,
        // so "One" uses one of them again and no third is made.
        Assert.Equal(2, pool.CountAll);
    }

    [Fact]
    public void Curved_text_runs_along_its_circle()
    {
        var text = new SceneObject("Curved", canvas).Add<CUICurvedText>();
        text.wrapAngle = 180;
        host.Frame();
        // Half a circle of radius 50 is 50 × π = 157.07964 long, and the rect becomes as wide as
        // that arc.
        Assert.Equal(157.07964f, text.Rect.Size.X, 3);
    }

    [Fact]
    public void A_style_is_made_from_its_primary_colour()
    {
        var style = DataAsset.Create<CUIStyleResource>();
        Assert.Null(style.GrayscaleMaterial);
        style.PrimaryColor = new Color32(255, 0, 0);
        style.GenerateColorSchemeFromPrimaryColor();
        // Pressed lies halfway from red to white, and the outline halfway to black, where 255 / 2
        // is rounded up to 128.
        Assert.Equal(new Color(1, 0.5f, 0.5f), style.ToggleButtonColors.Pressed);
        Assert.Equal(new Color32(128, 0, 0), style.GrayscaleColors.OutlineColor);
        Assert.Equal(new Color32(0, 0, 0), GraphicColorStyler.GetColor(style, GraphicColorStyler.ColorType.NeutralInverted));

        var masks = new PlatformStyleMaskDictionary();
        Fields
            .Find(typeof(PlatformStyleMaskDictionary), "KeyValuePairList")!
            .Set(
                masks,
                new List<PlatformStyleMaskPair>
                {
                    new() { Key = PlatformUtility.GetTargetPlatform(), Value = CUIStyleMask.Text },
                    new() { Key = PlatformUtility.GetTargetPlatform(), Value = CUIStyleMask.Background },
                }
            );
        masks.AfterRead();
        // Both pairs have the same key. Both are counted, but the first one decides the mask, and
        // the default passed in is not used because the current platform has an entry.
        Assert.Equal((2, CUIStyleMask.Text), (masks.Count, masks.GetMask(CUIStyleMask.Default)));
    }

    [Fact]
    public void A_fade_that_is_turned_back_never_ends()
    {
        var image = new SceneObject("Image", canvas).Add<CUIImage>();
        var fader = image.Owner.Add<GraphicFader>();
        TestHost.Author(fader, "_targetGraphics", new WidgetGraphic[] { image });
        TestHost.Author(fader, "_isVisibleOnAwake", false);
        host.Frame();
        Assert.Equal((0, false), (image.Color.A, image.TakesRays));
        fader.FadeIn();
        // Long enough for the fade to be under way and too short for it to finish. If FadeOut did
        // not stop it, the fade-in could still end later and make the image visible and touchable
        // again.
        host.Seconds(0.15f);
        float reached = image.Color.A;
        Assert.InRange(reached, 0.1f, 0.9f);
        fader.FadeOut();
        host.Seconds(0.5f);
        Assert.Equal((0, false), (image.Color.A, image.TakesRays));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Letters_have_the_size_that_their_language_needs_however_often_it_changes(bool isBounded)
    {
        Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));
        texts.Locale = Locale.Parse("ja");
        texts.Font = new LocalizedFont(Font.Default!) { Scale = 0.5f };
        var text = new SceneObject("Text") { Active = false };
        text.Add<SceneText>().CharacterSize = 8;
        if (isBounded)
            text.Add<BoundedText>();
        var font = text.Add<LocalizedFontText>();
        text.Active = true;
        host.Frame();
        // A second refresh must still give 8 × 0.5 = 4, and not 2. The size is therefore worked
        // out from the authored one, which also returns when the font is taken away.
        font.ForceRefresh();
        Assert.Equal(4, text.Get<SceneText>()!.CharacterSize);
        texts.Font = null;
        font.ForceRefresh();
        Assert.Equal(8, text.Get<SceneText>()!.CharacterSize);
    }
}
