using System.Runtime.CompilerServices;

namespace Corvel.Engine.Tests.Writing;

public sealed class TextTests : IDisposable
{
    readonly TestHost host = new();
    public TextTests()
    {
        Assets.AddRoot(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));
        Font.Default = Assets.ByPath<Font>("Fonts/" + Path.GetFileNameWithoutExtension(Directory.GetFiles(Assets.Roots[0].Folder + "/Fonts", "*.ttf").Order().First()));
    }
    public void Dispose() => host.Dispose();
    static string Here([CallerFilePath] string path = "") => path;

    static TextLayout Set(string text, float width, Action<TextSettings>? change = null)
    {
        var s = new TextSettings();
        change?.Invoke(s);
        var layout = new TextLayout();
        layout.Set(text, s, new Vector2(width, 200));
        return layout;
    }

    [Fact]
    public void Lines_break_at_spaces_and_invisible_breaks_and_count_in_the_full_text()
    {
        string text = "two <b>round</b> eggs\nmilk";
        var layout = Set(text, 130);
        Assert.Equal(["two <b>", "round</b> ", "eggs", "milk"], layout.Lines.Select(l => text.Substring(l.Start, l.Length)));
        Assert.Equal(2, Set("butter\u200Bmilk", 100).Lines.Count);
        Assert.Single(Set("buttermilk and flour", 0).Lines);
        Assert.True(Set("ab", 500).Needed.X < Set("a b", 500).Needed.X);
    }

    [Fact]
    public void The_best_size_is_the_largest_that_fits()
    {
        var fit = Set("Yuzette's Kitchen", 150, s => (s.BestFit, s.Wraps, s.LargestSize) = (true, false, 90));
        Assert.InRange(fit.Size, 10, 40);
        Assert.True(fit.Needed.X <= 150.01f);
        Assert.True(Set("Yuzette's Kitchen", 150, s => (s.Size, s.Wraps) = (fit.Size + 1, false)).Needed.X > 150);
    }

    [Fact]
    public void Scene_text_is_measured_at_once_and_grows_evenly()
    {
        var text = new SceneObject("t").Add<SceneText>();
        text.Owner.Active = false;
        text.Text = "Cupcake";
        float width = text.Bounds.Size.X;
        text.CharacterSize = 2;
        Assert.Equal(width * 2, text.Bounds.Size.X, 2);
        text.Text = "<color=red>Cupcake</color>";
        Assert.Equal(width * 2, text.Bounds.Size.X, 2);
        Assert.Equal(0, text.Bounds.Center.X, 2);
    }
}
