using System.Collections;
using Corvel.Json;

namespace Corvel.Framework.Tests.Services;

public sealed class JsonTests : IDisposable
{
    readonly TestHost host = new();
    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("{\"a\": 1, \"b\": [true, null, \"x\\n\\u00e9\"]}", "{\"a\":1, \"b\":[true, null, \"x\\n\\u00e9\"]}")]
    [InlineData("[1.5, -2e3, 0.1]", "[1.5, -2000, 0.1]")]
    [InlineData("{}", "{}")]
    public void Text_comes_back_as_it_is_signed(string json, string written)
    {
        object? value = CorvelJson.JSONDecode(json);
        Assert.True(CorvelJson.LastDecodeSuccessful());
        Assert.Equal(written.Replace(" ", ""), CorvelJson.JSONEncode(value, false, true)!.Replace(" ", ""));
    }

    [Theory]
    [InlineData("{\"a\": }")]
    [InlineData("[1, 2")]
    [InlineData("\"\\u00g0\"")]
    [InlineData("tru")]
    public void Bad_text_gives_nothing_and_its_place(string json)
    {
        Assert.Null(CorvelJson.JSONDecode(json));
        Assert.NotEqual(-1, CorvelJson.GetLastErrorIndex());
    }

    [Fact]
    public void Deep_text_fails_without_a_crash() => Assert.Null(CorvelJson.JSONDecode(new string('[', 200000)));

    [Fact]
    public void Numbers_that_json_lacks_become_null() => Assert.Equal("[null]", CorvelJson.JSONEncode(new ArrayList { double.NaN }));
}
