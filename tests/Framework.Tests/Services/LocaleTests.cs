/*
 * Checks how language tags are parsed and in which order a language falls back to others, with the
 * game's content folder added as an asset root before each case.
 */
using Corvel.Localization.Configurations;
using Corvel.Localization.Locales;

namespace Corvel.Framework.Tests.Services;

public sealed class LocaleTests : IDisposable
{
    readonly TestHost host = new();

    public LocaleTests() => Assets.AddRoot(Launch.Content);

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Case is put right and the numeric region 840 becomes US. An unknown region is dropped,
    /// leaving "en", but an unknown language gives null.
    /// </summary>
    [Theory]
    [InlineData("EN-us", "en-US")]
    [InlineData("zh-hant-tw", "zh-Hant-TW")]
    [InlineData("es-419", "es-419")]
    [InlineData("en-840", "en-US")]
    [InlineData("en-USA", "en")]
    [InlineData("xx-US", null)]
    [InlineData("+1", null)]
    [InlineData("", null)]
    public void Languages_are_known_however_they_are_written(string text, string? id) => Assert.Equal(id, Locale.Parse(text)?.ID);

    [Theory]
    [InlineData("zh-Hant-TW", "zh-Hant-TW zh-Hant zh-TW zh")]
    [InlineData("fr-CA", "fr-CA fr-FR fr en")] // two point to each other
    public void Languages_fall_back_to_their_relatives(string id, string chain)
    {
        var configuration = DataAsset.Create<LocalizationConfiguration>();
        configuration.LoadFromJsonString(
            """{"LocaleFallbacks": {"fr-CA": "fr-FR", "fr-FR": "fr-CA"}, "CustomFallbacks": {"fr": "en", "en": "fr"}}"""
        );
        // Both pairs in the document form a circle. Each language may appear once, so the walk
        // ends at "en" and does not return to "fr".
        Assert.Equal(chain, string.Join(' ', configuration.GetFallbacks(Locale.Parse(id)!).Select(l => l.ID)));
    }
}
