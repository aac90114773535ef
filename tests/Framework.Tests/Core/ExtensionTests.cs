/*
 * Pins down the exact results of small helpers for drags, tables, names, colour codes, geometry,
 * sums, versions and lists, including what they do with odd input. Most tests call a helper and
 * compare its result directly; the conversion tests share one table of mixed values, which they
 * only read. The host is there for the tests that build scene objects.
 */
using System.Collections;
using System.Xml;
using Corvel.Extensions;
using Corvel.Mathematics;

namespace Corvel.Framework.Tests.Core;

public sealed class ExtensionTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    sealed class Dragged : Component, IDragged
    {
        public string Seen = "";

        public void OnDragBegan(PointerEvent e) => Seen += "began ";

        public void OnDragged(PointerEvent e) => Seen += "dragged ";

        /// <summary>
        /// Adds its word only if the event still names this object as the dragged one, so a lost
        /// reference shows in the final text.
        /// </summary>
        public void OnDragEnded(PointerEvent e) => Seen += ReferenceEquals(e.Dragged, Owner) ? "ended" : "";
    }

    [Fact]
    public void A_drag_can_be_played_without_a_finger()
    {
        var widget = new SceneObject("widget").Add<Dragged>();
        var events = new SceneObject("events").Add<WidgetEvents>();
        events.SimulateDragAndDrop(widget.Owner);
        Assert.Equal("began dragged ended", widget.Seen);
        Assert.Equal("gameObject", Assert.Throws<ArgumentNullException>(() => events.SimulateDragAndDrop(null!)).ParamName);
    }

    public enum Size
    {
        First,
        Second,
        Third,
    }

    /// <summary>
    /// Numbers are stored as doubles and some values as text, so reading them as another type has
    /// to convert them.
    /// </summary>
    static readonly Hashtable table = new()
    {
        ["half"] = 2.5,
        ["big"] = 1e10,
        ["text"] = "12",
        ["point"] = "12.0",
        ["yes"] = "TRUE",
        ["one"] = 1.0,
        ["null"] = null,
        ["flag"] = true,
        ["name"] = "Second",
        ["seven"] = 7.0,
    };

    /// <summary>
    /// 2.5 becomes 2, 1e10 does not fit an int and gives the default, "12" is parsed but "12.0" is
    /// not, and true counts as 1.
    /// </summary>
    [Theory]
    [InlineData("half", 2)]
    [InlineData("big", -1)]
    [InlineData("text", 12)]
    [InlineData("point", -1)]
    [InlineData("flag", 1)]
    [InlineData("missing", -1)]
    public void Whole_numbers_are_read_as_configurations_need_them(string key, int value) => Assert.Equal(value, table.GetValue(key, -1));

    [Fact]
    public void Other_kinds_convert_or_give_the_default()
    {
        Assert.True(table.GetValue("yes", false));
        Assert.False(table.GetValue("text", false));
        // A key that is present with null gives null; the default is only for what is missing or
        // cannot be converted.
        Assert.Null(table.GetValue<string?>("null", "x"));
        Assert.Equal(("2.5", "True"), (table.GetValue("half", ""), table.GetValue("flag", "")));
        // Enums are read by name or by number: 1.0 is Second, while 7.0 matches no member and
        // gives the default.
        Assert.Equal(
            (Size.Second, Size.Second, Size.Third),
            (table.GetValue("name", Size.Third), table.GetValue("one", Size.Third), table.GetValue("seven", Size.Third))
        );
        // ValueEquals does not convert, so a double 1.0 differs from an int 1, and null does not
        // equal null.
        Assert.False(table.ValueEquals("one", 1) || table.ValueEquals("null", null));
        // A key that is already there makes AddRange throw instead of replacing the value.
        Assert.Throws<ArgumentException>(() =>
            new Dictionary<string, int> { ["a"] = 1 }.AddRange(new Dictionary<string, int> { ["a"] = 2 })
        );
    }

    /// <summary>
    /// A run of capitals is one word up to the capital that starts the next one, as in XML and
    /// Parser, and digits form a word of their own.
    /// </summary>
    [Theory]
    [InlineData("XMLParser", "xmlParser", "xml_parser", "Xml Parser")]
    [InlineData("abc123def", "abc123Def", "abc_123_def", "Abc 123 Def")]
    [InlineData("user_ID", "userId", "user_id", "User Id")]
    [InlineData("_foo", "Foo", "_foo", " Foo")]
    [InlineData("__", "", "", "")]
    public void Names_change_their_style(string text, string camel, string snake, string title) =>
        Assert.Equal((camel, snake, title), (text.ToCamelCaseInvariant(), text.ToSnakeCaseInvariant(), text.ToTitleCaseInvariant()));

    [Fact]
    public void Texts()
    {
        Assert.Equal(("ASSET_2NAME", "MyAsset"), ("asset2Name".AssetNameToEnum(), "MY_ASSET".EnumToAssetName()));
        // The limit of 4 includes the suffix, which leaves room for two letters.
        Assert.Equal("ab..", "abcdef".Truncate(4, ".."));
        // ContainsAny ignores case, ContainsAnyOf does not.
        Assert.True("Hello".ContainsAny(["LL"]) && !"Hello".ContainsAnyOf(["LL"]));
        // The closing tag is added even though no code resets the colour.
        Assert.Equal("<color=red>Error</color>", "[91mError".ConvertAnsiColorToRichText());
        Assert.Equal("Done", "Done[92m[0m".TrimEndAnsiColors());
        var note = new XmlDocument();
        note.LoadXml("<note>salt &lt; sugar</note>");
        // The entity is decoded on the way, so the text holds a plain <.
        Assert.Equal("salt < sugar", note.DocumentElement!.ToSecurityElement().Text);
    }

    [Fact]
    public void Geometry_has_no_gaps()
    {
        Assert.Equal([3, 2, 1, 1, 0, 3], Polygon.Triangulate([new(0, 0), new(2, 0), new(2, 2), new(0, 2)])!);
        // The sides from (2, 0) to (0, 2) and from (2, 2) to (0, 0) cross, and such an outline
        // gives null.
        Assert.Null(Polygon.Triangulate([new(0, 0), new(2, 0), new(0, 2), new(2, 2)]));
        Assert.True(new Vector2(3, 0) == Line.GetNormalIntersectOnLine(new(0, 0), new(5, 0), new(3, 4)));
        // Lines count as endless: the crossing at (2, 2) lies beyond the first line's second point
        // (1, 1).
        Assert.True(new Vector2(2, 2) == Line.GetIntersection(new(0, 0), new(1, 1), new(2, 0), new(2, 9)));
        Assert.Equal([1, 0, 2], new SceneObject("p").Add<Polygon>().TriangulationIndices!);
    }

    /// <summary>
    /// Powers are taken from the left, (2 ^ 3) ^ 2 = 64 and not 512, and a comma is read as a
    /// decimal point.
    /// </summary>
    [Theory]
    [InlineData("2 + 3 * 4", 14)]
    [InlineData("(2 + 3) * 4", 20)]
    [InlineData("2 ^ 3 ^ 2", 64)]
    [InlineData("2 * -3", -6)]
    [InlineData("1,5 + 1", 2.5f)]
    [InlineData("(1 + 2) - 3", -3)]
    [InlineData("1 2 + 3", 15)]
    public void Sums(string text, float value) => Assert.Equal(value, new MathEvaluator().EvaluateEquation(text));

    [Fact]
    public void Versions_and_lists()
    {
        // Version leaves unset parts at -1; they count as 0 here, so 1.2 is followed by build
        // 1.2.1 and revision 1.2.0.1.
        Assert.Equal(
            ("2.0", "1.2.1", "1.2.0.1"),
            (
                new Version(1, 2).NextMajor().ToString(),
                new Version(1, 2).NextBuild().ToString(),
                new Version(1, 2).NextRevision().ToString()
            )
        );
        List<string?> list = ["b", "a", "b", null, "a", null];
        list.RemoveDuplicates();
        // The first of equal entries stays in its place, and null counts as a value like the
        // others.
        Assert.Equal(["b", "a", null], list);
        var grid = new[,]
        {
            { 3, 0 },
            { 1, 1 },
            { 2, 2 },
        };
        grid.SortColumns(0, 0, 3);
        // Rows are ordered by their first column and move as a whole, so 1 keeps its 1 and 3 its
        // 0.
        Assert.Equal([1, 1, 2, 2, 3, 0], grid.Cast<int>());
        Assert.Equal(-1, new MemoryStream([1, 1, 2]).IndexOf([1, 2]));
    }
}
