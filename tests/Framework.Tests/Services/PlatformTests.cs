/*
 * Checks the text that leaves the game or describes it: version numbers, query strings and mail
 * addresses.
 */
using Corvel.Platforms;
using Corvel.Projects;

namespace Corvel.Framework.Tests.Services;

public sealed class PlatformTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// With an underscore only the number after it counts, so "1.2.3_7" gives 7.0. Text without a
    /// number gives 0.0 and no exception.
    /// </summary>
    [Theory]
    [InlineData("1.2.3-dev", "1.2.3-dev")]
    [InlineData("1.2.3_7", "7.0")]
    [InlineData("abc", "0.0")]
    public void Versions_are_read_as_well_as_they_can_be(string text, string version) =>
        Assert.Equal(version, SerializableVersion.Parse(text).ToString());

    [Fact]
    public void An_address_takes_any_text() =>
        Assert.Equal("a%20b=1&a%20b=2%263&id=x", DistributionService.ToQueryString([new("a b", ["1", "2&3"]), new("id", ["x"])]));

    [Theory]
    [InlineData("cook@a.example", "mailto:cook@a.example?subject=A%20%26%20B&body=c")]
    [InlineData("cook@a.example; help@b.example", "mailto:cook@a.example?to=help@b.example&subject=A%20%26%20B&body=c")]
    [InlineData(null, "mailto:?subject=A%20%26%20B&body=c")]
    public void Letters_go_to_the_mail_program(string? receivers, string expected)
    {
        string? mail = null;
        // Takes the place of the browser: it keeps the address and returns true, as the assignment
        // yields a non-null string.
        Web.Opened = address => (mail = address) is not null;
        EmailManager.SendEmail(receivers, "A & B", "c");
        Assert.Equal(expected, mail);
    }
}
