/*
 * Loads configurations from JSON literals and checks what they yield, then builds settings rows in
 * a scene and checks what they show. Texts stands in as the localization service, registered in
 * the constructor, so a test steers language and wording by changing its members. Several tests
 * load a second document into the same configuration to see which values survive. Disabled section
 * ids and the reset handler are also set on the SettingsConfiguration type itself, apart from any
 * loaded document.
 */
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.Settings;
using Corvel.Settings.Configurations;
using Corvel.Settings.Sections;
using Corvel.UI;

namespace Corvel.Framework.Tests.Interface;

public sealed class SettingsTests : IDisposable
{
    readonly TestHost host = new();
    readonly Texts texts = new() { Locale = Locale.Parse("en") };

    /// <summary>
    /// Field initializers run before this body, so the host and the English texts exist by the time
    /// the service is registered.
    /// </summary>
    public SettingsTests() => CoreServices.Set<ILocalizationService>(texts);

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The returned configuration can be loaded again with LoadFromJsonString, which is how the
    /// tests apply a later document on top of the first.
    /// </summary>
    static T Read<T>(string json)
        where T : Corvel.Configurations.DynamicConfiguration
    {
        var configuration = DataAsset.Create<T>();
        configuration.LoadFromJsonString(json);
        return configuration;
    }

    [Fact]
    public void What_a_later_document_leaves_out_is_kept_or_reset()
    {
        // The addresses come in three forms: a plain string, an object with a DEFAULT key and an
        // object keyed by language. ESRB is a string that itself holds JSON, hence the escaped
        // quotes.
        var settings = Read<SettingsConfiguration>(
            """
            {"DisabledSections": ["RESET"], "ShouldUseAgeGate": false, "ShowESRB": false, "FacebookUrl": "https://a.invalid/", "MoreAppsUrl": {"DEFAULT": "https://b.invalid/"},
             "PrivacyPolicyUrl": {"en": "https://c.invalid/"}, "ESRB": "{\"Show\": false, \"Url\": \"https://d.invalid/\"}"}
            """
        );
        // This id is added on the type, not in the document, so CREDITS stays disabled after the
        // reload below while RESET becomes enabled again.
        SettingsConfiguration.CustomDisabledSectionIds.Add("CREDITS");
        // The empty id is asked for as well, and counts as enabled.
        bool[] Enabled() => [.. new[] { "RESET", "CREDITS", "LANGUAGE", "" }.Select(settings.IsSectionEnabled)];
        string[] Pages() =>
            [
                .. new[]
                {
                    SettingsUrlType.Facebook,
                    SettingsUrlType.MoreApps,
                    SettingsUrlType.PrivacyPolicy,
                    SettingsUrlType.None,
                    SettingsUrlType.MoreFaq,
                }.Select(settings.GetUrl),
            ];
        Assert.Equal([false, false, true, true], Enabled());
        Assert.Equal((false, false, false), (settings.ShouldUseAgeGate, settings.ShowESRB, settings.ESRBLogo.Show));

        // The second document names no sections, flags or addresses. The section list and the two
        // flags go back to their defaults, the addresses are kept, and an ESRB string that is not
        // a JSON record leaves the earlier logo in place.
        settings.LoadFromJsonString("""{"ESRB": "no record"}""");
        Assert.Equal([true, false, true, true], Enabled());
        // The two kinds without an address, None and MoreFaq, give an empty string, not null.
        Assert.Equal(["https://a.invalid/", "https://b.invalid/", "https://c.invalid/", "", ""], Pages());
        Assert.Equal((true, true, "https://d.invalid/"), (settings.ShouldUseAgeGate, settings.ShowESRB, settings.ESRBLogo.Url));
    }

    [Fact]
    public void Help_is_for_this_kind_of_device_and_each_question_comes_once()
    {
        host.Expect("Attempted to add the same Q1 twice");
        var help = Read<HelpConfiguration>(
            """
            {"HowToPlay": [{"Question": "Q1", "Answer": "A1", "Platforms": ["ANDROID"]}, {"Question": "Q1", "Answer": "A2", "Platforms": ["ANDROID"]}, {"Question": "Q2", "Answer": "A2"},
             {"Question": "Q3", "Answer": "A3", "Platforms": ["IOS"]}, 7, {"Question": "Q4", "Answer": "A4", "Platforms": ["IOS", "GOOGLEPLAY"]}, {"Question": "Q5", "Answer": "A5", "Platforms": ["ANDROID"]}]}
            """
        );
        // Q1 keeps its first answer. Q2 names no platforms and Q3 names another one, so both drop
        // out, and the bare 7 is passed over. Q4 stays because one matching platform in its list
        // is enough.
        Assert.Equal(["Q1 A1", "Q4 A4", "Q5 A5"], help.HowToPlay.Select(pair => pair.Key + " " + pair.Value));
        // A4 has no text here, so the question "Nobody knows" must be missing from the result. Q1
        // spans two lines to show that each line gets its own bold tags.
        texts.Content = new()
        {
            ["Q1"] = "How?\nWhy?",
            ["A1"] = "So.",
            ["Q4"] = "Nobody knows",
            ["Q5"] = "And?",
            ["A5"] = "Yes.",
        };
        Assert.Equal("<b>How?</b>\n<b>Why?</b>\nSo.\n\n\n<b>And?</b>\nYes.", HowToPlaySection.GetContent(help.HowToPlay));
    }

    [Fact]
    public void Credits_are_a_tree_of_names()
    {
        var credits = Read<CreditsConfiguration>(
            """{"Credits": [{"Name": "Team", "Entries": ["A", "B"]}, {"Name": "Thanks", "Children": [{"Name": "Music", "Entries": ["C"]}]}]}"""
        );
        // Line endings are made equal first, so the comparison does not depend on the platform's
        // newline.
        string written = credits.Content.ReplaceLineEndings("\n");
        // The tree is written depth first: a name, its entries, then its children. Thanks has no
        // entries, so an empty line stands between it and Music.
        Assert.Equal("Team\nA\nB\n\nThanks\n\nMusic\nC\n\n\n", written);
        // A document without Credits leaves the earlier tree as it was.
        credits.LoadFromJsonString("""{"Other": 1}""");
        Assert.Equal(written, credits.Content.ReplaceLineEndings("\n"));
    }

    /// <summary>
    /// French has its own text, where the number 3 in the list turns into an empty line. German has
    /// none and gets the English text.
    /// </summary>
    [Theory]
    [InlineData("fr", "Bonjour\n\n")]
    [InlineData("de", "Hello\n")]
    public void A_long_text_is_shown_in_the_language_or_in_English(string locale, string expected)
    {
        host.Expect("defaulting to \"en\"");
        texts.Locale = Locale.Parse(locale);
        Assert.Equal(
            expected,
            Read<PrivacyPolicyConfiguration>("""{"en": {"Content": ["Hello"]}, "fr": {"Content": ["Bonjour", 3]}}""").Text
        );
    }

    /// <summary>
    /// A language that occurs once uses its LANGUAGE_NAME key. When two locales share a language,
    /// as en-GB and en-US do, both use keys with the region, while fr beside them keeps the short
    /// form.
    /// </summary>
    [Theory]
    [InlineData("en fr", "LANGUAGE_NAME_EN LANGUAGE_NAME_FR")]
    [InlineData("en-GB en-US fr", "LANGUAGE_EN_GB LANGUAGE_EN_US LANGUAGE_NAME_FR")]
    public void The_picked_language_is_kept(string supported, string keys)
    {
        texts.SupportedLocales = [.. supported.Split(' ').Select(Locale.Parse)];
        texts.Locale = texts.SupportedLocales[0];
        // Each key is its own translation, so a button's text reveals which key was looked up.
        foreach (string key in keys.Split(' '))
            texts.Content[key] = key;
        var template = new SceneObject("Template", typeof(WidgetRect)) { Active = false }.Add<LanguageToggleButton>();
        var name = new SceneObject("Name", template.Owner).Add<CUIText>();
        TestHost.Author(template, "_text", name);
        // The row stays inactive until its fields are authored, so the section wakes with its
        // group and template in place.
        var row = new SceneObject("Row", typeof(WidgetRect)) { Active = false };
        var group = row.Add<CUIToggleGroup>();
        var section = row.Add<LanguageSection>();
        foreach (var (field, value) in new (string, object)[] { ("_toggleGroup", group), ("_buttonTemplate", template) })
            TestHost.Author(section, field, value);
        row.Active = true;
        host.Frame();

        // The template lies outside the row, so the buttons found here are the ones the section
        // made.
        var buttons = row.GetAllInChildren<LanguageToggleButton>().ToArray();
        Assert.Equal(keys, string.Join(' ', buttons.Select(button => button.Text)));
        Assert.Same(buttons[0], group.GetActiveToggle());
        // Picking a button must set the preferred locale as well as the current one.
        buttons[^1].IsOn = true;
        Assert.Equal(("fr", "fr"), (texts.Locale?.ID, texts.PreferredLocale?.ID));
        // Here the locale changes from outside, and the group has to follow without a click.
        texts.Locale = texts.SupportedLocales[0];
        Assert.Same(buttons[0], group.GetActiveToggle());
    }

    [Fact]
    public void A_row_hides_when_it_is_switched_off_or_has_nothing_to_do()
    {
        var settings = Read<SettingsConfiguration>("""{"DisabledSections": ["CREDITS"]}""");
        // Makes a new row on every call and uses it as its own container, so the owner's active
        // state after UpdateEnabledStatus is the answer. No frame has to run.
        bool IsShown<T>(string id)
            where T : SettingsSection
        {
            var row = new SceneObject(id, typeof(WidgetRect)).Add<T>();
            (row.SectionId, row.SectionContainer) = (id, (WidgetRect)row.Transform);
            row.Configuration = settings;
            row.UpdateEnabledStatus();
            return row.Owner.Active;
        }
        Assert.Equal(
            (false, true, false),
            (IsShown<SettingsSection>("CREDITS"), IsShown<SettingsSection>("VERSION"), IsShown<ResetSection>("RESET"))
        );
        // RESET was hidden above although the document does not disable it. Having a handler is
        // what makes the row appear.
        SettingsConfiguration.ResetHandler = new ResetHandler();
        Assert.True(IsShown<ResetSection>("RESET"));
    }
}
