/*
 * Holds the authored options of the settings, the links and flags read from a document, and up to
 * five nested configurations with the longer texts. Load creates the credits and help parts if
 * they are absent, loads the parts and passes the preference keys to UserPreferences, while
 * LoadFromJsonFile fills links, flags and disabled sections. Updates of the parts are forwarded as
 * this configuration's own, so a listener needs only one event. Buttons get an address by type
 * from GetUrl, and IsSectionEnabled combines the ids disabled by the document with those disabled
 * in code.
 */
using System.Collections;
using Corvel.Configurations;
using Corvel.Configurations.Filtering;
using Corvel.Configurations.Json;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Localization;
using Corvel.WebViews;

namespace Corvel.Settings.Configurations;

public interface ISettingsConfigurable : IConfigurable<SettingsConfiguration>;

/// <summary>A page that a button of the settings opens.</summary>
public enum SettingsUrlType
{
    /// <summary>
    /// The enum's default value; GetUrl answers it with an empty string, so a button left at it has
    /// no page to open.
    /// </summary>
    None,
    Corvel,
    Facebook,
    MoreApps,
    MoreFaq,
    PrivacyPolicy,
    UserAgreement,
    Youtube,
}

/// <summary>The sign of the board that rates games by age.</summary>
public struct ExternalLogo
{
    /// <summary>
    /// ESRBButtonEffect takes its owner's active state from this flag. A default struct, which it
    /// uses when there is no configuration, hides the sign and ignores taps.
    /// </summary>
    public bool Show;
    public bool CanTap;
    public string? Url;
    public bool UseAgeGate;
}

/// <summary>What the settings show, where their links lead, and the texts that can be read there.</summary>
public sealed class SettingsConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string DisabledSections = "DisabledSections";
        public const string PrivacyPolicyUrl = "PrivacyPolicyUrl";
        public const string UserAgreementUrl = "UserAgreementUrl";
        public const string CorvelUrl = "CorvelUrl";
        public const string MoreAppsUrl = "MoreAppsUrl";
        public const string FacebookUrl = "FacebookUrl";
        public const string YoutubeUrl = "YoutubeUrl";
        public const string ShouldUseAgeGate = "ShouldUseAgeGate";
        public const string ShowESRB = "ShowESRB";
        public const string ESRB = "ESRB";
    }

    public static class Defaults
    {
        public const string AgeGateFlowAction = "GO_TO_AGE_GATE";
        public const string HomeButtonFlowAction = "CLOSE";
        public const string MobileDataPreferenceKey = "MobileDataEnabled";
        public const string MusicPreferenceKey = "MusicEnabled";
        public const string SoundEffectsPreferenceKey = "SoundEffectsEnabled";
        public const string VoiceoversPreferenceKey = "VoiceoversEnabled";
        /// <summary>
        /// Must stay readable by ParseLogo: the initializer of ESRBLogo takes the result's Value
        /// directly, so text that does not decode to a table would make construction throw.
        /// </summary>
        public const string ESRB = """{"Show": true, "CanTap": true, "Url": "", "UseAgeGate": false}""";
    }

    /// <summary>
    /// IsSectionEnabled compares ids exactly, so a document must spell them as here, letter case
    /// included.
    /// </summary>
    public static class SectionIds
    {
        public const string Advertisements = "ADVERTISEMENTS";
        public const string Audio = "AUDIO";
        public const string AudioMusic = "AUDIO_MUSIC";
        public const string AudioVoiceovers = "AUDIO_VOICEOVERS";
        public const string Credits = "CREDITS";
        public const string HelpAndFaq = "HELP_AND_FAQ";
        public const string HowToPlay = "HOW_TO_PLAY";
        public const string Language = "LANGUAGE";
        public const string MoreCorvel = "MORE_CORVEL";
        public const string PrivacyPolicy = "PRIVACY_POLICY";
        public const string RateThisApp = "RATE_THIS_APP";
        public const string Reset = "RESET";
        public const string SocialNetworking = "SOCIAL_NETWORKING";
        public const string Social = "SOCIAL";
        public const string SocialFacebook = "SOCIAL_FACEBOOK";
        public const string SocialWebsite = "SOCIAL_WEBSITE";
        public const string SocialYoutube = "SOCIAL_YOUTUBE";
        public const string UserAgreement = "USER_AGREEMENT";
        public const string Version = "VERSION";
    }

    [Authored]
    string _ageGateFlowAction = Defaults.AgeGateFlowAction;

    [Authored]
    string _homeButtonFlowAction = Defaults.HomeButtonFlowAction;

    /// <summary>
    /// This key and the three below name saved preferences and reach UserPreferences in Load. After
    /// a rename, a choice stored under the old name is not looked up any more.
    /// </summary>
    [Authored]
    string _mobileDataPreferenceKey = Defaults.MobileDataPreferenceKey;

    [Authored]
    string _musicPreferenceKey = Defaults.MusicPreferenceKey;

    [Authored]
    string _soundEffectsPreferenceKey = Defaults.SoundEffectsPreferenceKey;

    [Authored]
    string _voiceoversPreferenceKey = Defaults.VoiceoversPreferenceKey;

    [Authored]
    List<SceneObject?> _customButtons = [];

    /// <summary>
    /// Load creates this part and _help when none is authored. The other three may stay null, and
    /// their titles and texts then read as empty.
    /// </summary>
    [Authored]
    CreditsConfiguration? _credits;

    [Authored]
    HelpConfiguration? _help;

    [Authored]
    PrivacyPolicyConfiguration? _privacyPolicy;

    [Authored]
    UserAgreementConfiguration? _userAgreement;

    [Authored]
    HelpAndFaqConfiguration? _helpAndFaq;

    /// <summary>
    /// These four addresses are loaded from tables into maps, while the Facebook and Youtube
    /// addresses are plain strings.
    /// </summary>
    readonly PlatformSpecificUrl _moreAppsUrl = new();
    readonly PlatformSpecificUrl _corvelUrl = new();
    readonly LocalizedUrl _privacyPolicyUrl = new();
    readonly LocalizedUrl _userAgreementUrl = new();
    string _facebookUrl = "";
    string _youtubeUrl = "";
    readonly HashSet<string> _disabledSectionIds = [];

    /// <summary>What "start all over" does; the game says it.</summary>
    public static ResetHandler? ResetHandler { get; set; }

    /// <summary>Stay hidden whatever a document says.</summary>
    public static HashSet<string> CustomDisabledSectionIds { get; } = [];

    public override string Key => "Settings";
    public string AgeGateFlowAction => _ageGateFlowAction;
    public string HomeButtonFlowAction
    {
        get => _homeButtonFlowAction;
        set => _homeButtonFlowAction = value;
    }
    public string MobileDataPreferenceKey => _mobileDataPreferenceKey;
    public string MusicPreferenceKey => _musicPreferenceKey;
    public string SoundEffectsPreferenceKey => _soundEffectsPreferenceKey;
    public string VoiceoversPreferenceKey => _voiceoversPreferenceKey;
    public IReadOnlyList<SceneObject?> CustomButtons => _customButtons;
    /// <summary>
    /// Parsed during construction, so the sign has a value before a document is loaded.
    /// </summary>
    public ExternalLogo ESRBLogo { get; private set; } = ParseLogo(Defaults.ESRB)!.Value;
    /// <summary>
    /// Starts as true, so that InfoMenuButton asks for the gate until a document turns it off.
    /// </summary>
    public bool ShouldUseAgeGate { get; private set; } = true;
    public bool ShowESRB { get; private set; } = true;

    public string Credits => _credits == null ? "" : _credits.Content;
    public IReadOnlyList<KeyValuePair<string, string>> HowToPlay => _help == null ? [] : _help.HowToPlay;
    public string PrivacyPolicyTitle => TitleOf(_privacyPolicy);
    public string PrivacyPolicy => TextOf(_privacyPolicy);
    public string UserAgreementTitle => TitleOf(_userAgreement);
    public string UserAgreement => TextOf(_userAgreement);
    public string HelpAndFaqTitle => TitleOf(_helpAndFaq);

    /// <summary>An address of a fuller page stands below the text.</summary>
    public string HelpAndFaq => TextOf(_helpAndFaq) + (GetMoreFaqUrl() is var more && more.StartsWith(GamePages.Address) ? "" : more);

    /// <summary>
    /// HelpAndFaq appends this address to its text unless it begins with GamePages.Address. Without
    /// a help part it is empty.
    /// </summary>
    public string GetMoreFaqUrl() => _help == null ? "" : _help.HelpAndFaqUrl;

    static string TitleOf(LocalizedTextFileConfiguration? document) => document == null ? "" : document.Title;

    static string TextOf(LocalizedTextFileConfiguration? document) => document == null ? "" : document.Text;

    /// <summary>
    /// Built anew on each read and without the null parts, so the ones Load creates are included
    /// from then on.
    /// </summary>
    IEnumerable<DynamicConfiguration> Parts =>
        new DynamicConfiguration?[] { _credits, _help, _privacyPolicy, _userAgreement, _helpAndFaq }.Where(part => part != null)!;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Covers the parts that exist by now; Load attaches the same handler to those it creates.
        foreach (var part in Parts)
            part.Updated += InvokeUpdatedEvent;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Parts is read again here, so this also reaches the parts that Load created.
        foreach (var part in Parts)
            part.Updated -= InvokeUpdatedEvent;
    }

    public override void Load()
    {
        base.Load();
        // The null check keeps a second Load from replacing the part and attaching another
        // handler. Subscribing comes before part.Load() below, so an update raised while loading
        // is forwarded too.
        if (_credits == null)
            (_credits = Create<CreditsConfiguration>()).Updated += InvokeUpdatedEvent;
        if (_help == null)
            (_help = Create<HelpConfiguration>()).Updated += InvokeUpdatedEvent;
        foreach (var part in Parts)
            part.Load();
        // UserPreferences needs these keys before its own Load runs: without a key it reads the
        // default, and saving only logs an error.
        UserPreferences.MobileDataEnabledKey = _mobileDataPreferenceKey;
        UserPreferences.MusicEnabledKey = _musicPreferenceKey;
        UserPreferences.SoundEffectsEnabledKey = _soundEffectsPreferenceKey;
        UserPreferences.VoiceoversEnabledKey = _voiceoversPreferenceKey;
    }

    protected override void LoadFromJsonFile(JsonFile? document)
    {
        if (document == null)
            return;
        var values = document.Values;
        // Disabled ids are replaced, not merged: an id missing from the new document is no longer
        // disabled by it.
        _disabledSectionIds.Clear();
        // Both kinds of map are a UrlMap, so one loop serves the four. A value that is not a table
        // leaves its map as it was.
        foreach (
            var (key, map) in (ReadOnlySpan<(string, UrlMap)>)
                [
                    (Keys.PrivacyPolicyUrl, _privacyPolicyUrl),
                    (Keys.UserAgreementUrl, _userAgreementUrl),
                    (Keys.CorvelUrl, _corvelUrl),
                    (Keys.MoreAppsUrl, _moreAppsUrl),
                ]
        )
            if (values[key] is Hashtable table)
                map.Load(table);
        // A missing or mistyped address keeps the one from the previous load.
        _facebookUrl = values[Keys.FacebookUrl] as string ?? _facebookUrl;
        _youtubeUrl = values[Keys.YoutubeUrl] as string ?? _youtubeUrl;
        // Unlike the addresses, these two flags do not keep their last value: the default passed
        // for a missing key is true.
        ShouldUseAgeGate = values.GetValue(Keys.ShouldUseAgeGate, true);
        ShowESRB = values.GetValue(Keys.ShowESRB, true);
        // The logo is JSON text inside a string, not a nested table. A missing or non-string value
        // brings back the default logo, while text that does not decode to a table keeps the
        // current one.
        ESRBLogo = ParseLogo(values[Keys.ESRB] as string ?? Defaults.ESRB) ?? ESRBLogo;
        // Ids go through ToString, so a number in the array counts as an id too; nulls are
        // skipped.
        foreach (object? id in values[Keys.DisabledSections] as ArrayList ?? [])
            if (id?.ToString() is { } text)
                _disabledSectionIds.Add(text);
    }

    /// <summary>None when the text is no such record.</summary>
    internal static ExternalLogo? ParseLogo(string json) =>
        CorvelJson.JSONDecode(json) is not Hashtable logo
            ? null
            : new ExternalLogo
            {
                Show = logo.GetValue(nameof(ExternalLogo.Show), false),
                CanTap = logo.GetValue(nameof(ExternalLogo.CanTap), false),
                Url = logo[nameof(ExternalLogo.Url)] as string,
                UseAgeGate = logo.GetValue(nameof(ExternalLogo.UseAgeGate), false),
            };

    /// <summary>
    /// An empty id counts as enabled, and any other must be absent from both sets. Ids have no
    /// hierarchy here: with "AUDIO" disabled, "AUDIO_MUSIC" still reads as enabled, so a caller
    /// that wants both has to ask for both.
    /// </summary>
    public bool IsSectionEnabled(string? id) =>
        string.IsNullOrEmpty(id) || !_disabledSectionIds.Contains(id) && !CustomDisabledSectionIds.Contains(id);

    /// <summary>
    /// Answers from the values of the last load, so a caller should ask at the time of the tap, as
    /// OpenUrlButtonEffect.Url does, rather than keep the result.
    /// </summary>
    public string GetUrl(SettingsUrlType type) =>
        type switch
        {
            SettingsUrlType.Corvel => _corvelUrl.Url,
            SettingsUrlType.Facebook => _facebookUrl,
            SettingsUrlType.MoreApps => _moreAppsUrl.Url,
            SettingsUrlType.MoreFaq => GetMoreFaqUrl(),
            SettingsUrlType.PrivacyPolicy => _privacyPolicyUrl.Url,
            SettingsUrlType.UserAgreement => _userAgreementUrl.Url,
            SettingsUrlType.Youtube => _youtubeUrl,
            _ => "",
        };
}
