/*
 * Pins down the JSON writer and reader: the exact text that is written, the loose input that is
 * accepted and the bad input that is refused. Many tests decode a text and encode it again, so
 * that the result can be compared as a string. The decoder keeps the outcome of its last call in
 * static state, which is why success and error position are asked for right after decoding.
 */
using System.Collections;
using Corvel.Json;

namespace Corvel.Framework.Tests.Services;

public sealed class JsonTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    enum Shade
    {
        /// <summary>
        /// The value differs from the member's position, 0, so the expected 2 shows that the enum's
        /// number is written.
        /// </summary>
        Dark = 2,
    }

    /// <summary>Saves are compared and signed by this text: every character counts.</summary>
    public static TheoryData<object?, string?> Written =>
        new()
        {
            {
                new Hashtable
                {
                    // A Hashtable has no order of its own, so the writer sorts the keys. "B" comes
                    // after "b" here, whereas an ordinal sort would put it before "a".
                    ["b"] = 1,
                    ["a"] = "x",
                    ["B"] = null,
                },
                "{\"a\":\"x\", \"b\":1, \"B\":null}"
            },
            {
                new ArrayList { true, new Hashtable(), new int[] { }, 'c', 2.5m, Shade.Dark },
                "[true, {}, [], \"c\", \"2.5\", 2]"
            },
            { "é\u0001/\"\\\b\f\n\r\t\u007f😀", "\"\\u00e9\\u0001/\\\"\\\\\\b\\f\\n\\r\\t\\u007f\\ud83d\\ude00\"" },
            {
                new[] { 3, 0.5, 0.1, 1e14, 1e15, 0.0001, 0.00001, 1 / 3.0, 123456789012345680, -2e3 },
                "[3, 0.5, 0.1, 100000000000000, 1E+15, 0.0001, 1E-05, 0.33333333333333331, 1.2345678901234568E+17, -2000]"
            },
            { 0.1f, "0.10000000149011612" },
            {
                new List<KeyValuePair<string, object?>> { new("z", 1L), new("y", (byte)2) },
                "{\"y\":2, \"z\":1}"
            },
            {
                new Dictionary<string, string> { ["k"] = "1" },
                "{\"k\":\"1\"}"
            },
            {
                new ArrayList { new Hashtable { ["deep"] = new Version() } },
                null
            },
        };

    /// <summary>
    /// Numbers are the delicate part. A float is widened to double first, so 0.1f shows
    /// 0.10000000149011612, while the double 0.1 stays short and 1 / 3.0 needs 17 digits. A decimal
    /// becomes a string. One value that cannot be written, even deep inside, makes the whole result
    /// null.
    /// </summary>
    [Theory]
    [MemberData(nameof(Written))]
    public void Values_are_written_to_the_character(object? value, string? expected) =>
        Assert.Equal(expected, CorvelJson.JSONEncode(value, false, true));

    /// <summary>
    /// Of two equal keys the last wins, empty places between commas vanish, and a missing comma or
    /// trailing text does no harm. An unknown escape such as \x loses only its backslash.
    /// </summary>
    [Theory]
    [InlineData("{\"a\":1,\"a\":2}", "{\"a\":2}")]
    [InlineData(" [1,,2,]", "[1, 2]")]
    [InlineData("{\"a\":1 \"b\":2}", "{\"a\":1, \"b\":2}")]
    [InlineData("{} trailing", "{}")]
    [InlineData("truex", "true")]
    [InlineData("\"a\\xb\\ud83d\\ude00\\/\"", "\"ab\\ud83d\\ude00/\"")]
    [InlineData("-0.5e2", "-50")]
    public void Loose_text_is_understood(string json, string written)
    {
        object? value = CorvelJson.JSONDecode(json);
        Assert.True(CorvelJson.LastDecodeSuccessful());
        Assert.Equal(written, CorvelJson.JSONEncode(value, false, true));
    }

    /// <summary>
    /// The quote and the brace inside the key must be taken as text, or the indentation would go
    /// wrong.
    /// </summary>
    [Fact]
    public void Files_for_people_have_a_line_for_each_value() =>
        Assert.Equal(
            "{\n    \"a\\\"{\": [\n        1,\n        2\n    ]\n}",
            CorvelJson.JSONEncode(new Hashtable { ["a\"{"] = new[] { 1, 2 } }, true)!.ReplaceLineEndings("\n")
        );

    /// <summary>
    /// JSONFormat lays out the text itself, while the other way goes through decoded values. The
    /// second case hides brackets, commas and an escaped backslash in strings. Its keys are already
    /// sorted, so both ways can agree.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("[[], {}, {\"a\":[{\"b, c:\":\"\\\\\"}, null, true, \"[\\\"]\"], \"d\":-0.5}]")]
    public void Files_for_people_hold_what_those_for_programs_hold(string json) =>
        Assert.Equal(CorvelJson.JSONFormat(json), CorvelJson.JSONEncode(CorvelJson.JSONDecode(json), true, true));

    [Theory]
    [InlineData("{\"a\": }")]
    [InlineData("[1, 2")]
    [InlineData("\"\\u00g0\"")]
    [InlineData("tru")]
    [InlineData("+1")]
    [InlineData(" ")]
    public void Bad_text_gives_nothing_and_its_place(string json)
    {
        Assert.Null(CorvelJson.JSONDecode(json));
        Assert.NotEqual(-1, CorvelJson.GetLastErrorIndex());
    }

    /// <summary>
    /// A stack overflow cannot be caught in .NET and would end the whole test run, so the reader
    /// has to give up by itself at some depth.
    /// </summary>
    [Fact]
    public void Deep_text_fails_without_a_crash() => Assert.Null(CorvelJson.JSONDecode(new string('[', 200000)));

    /// <summary>
    /// Only an existing element is replaced. The second index does not even fit an int, and the
    /// table has to stay as it was.
    /// </summary>
    [Theory]
    [InlineData("Rows[1]", "{\"Rows\":[1, 5]}")]
    [InlineData("Rows[99999999999]", "{\"Rows\":[1, 2]}")]
    public void A_value_is_set_where_there_is_one(string path, string written)
    {
        var table = "{\"Rows\":[1,2]}".HashtableFromJson();
        JsonFile.SetNestedValue(path, table, 5);
        Assert.Equal(written, table.ToJson());
    }

    [Fact]
    public void Numbers_that_json_lacks_become_null() => Assert.Equal("[null]", CorvelJson.JSONEncode(new ArrayList { double.NaN }));
}
