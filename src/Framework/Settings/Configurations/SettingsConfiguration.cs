using System.Collections;
using Corvel.Configurations;
using Corvel.Configurations.Filtering;
using Corvel.Configurations.Json;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Localization;

namespace Corvel.Settings.Configurations;

public interface ISettingsConfigurable : IConfigurable<SettingsConfiguration>;

/// <summary>A page that a button of the settings opens.</summary>
public enum SettingsUrlType
{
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
    public bool Show,
        CanTap;
    public string? Url;
    public bool UseAgeGate;
}

/// <summary>What the settings show, where their links lead, and the texts that can be read there.</summary>
public sealed class SettingsConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string DisabledSections = "DisabledSections",
            PrivacyPolicyUrl = "PrivacyPolicyUrl",
            UserAgreementUrl = "UserAgreementUrl",
            CorvelUrl = "CorvelUrl",
            MoreAppsUrl = "MoreAppsUrl",
            FacebookUrl = "FacebookUrl",
            YoutubeUrl = "YoutubeUrl",
            ShouldUseAgeGate = "ShouldUseAgeGate",
            ShowESRB = "ShowESRB",
            ESRB = "ESRB";
    }

    public static class Defaults
    {
        public const string AgeGateFlowAction = "GO_TO_AGE_GATE",
            HomeButtonFlowAction = "CLOSE",
            MobileDataPreferenceKey = "MobileDataEnabled",
            MusicPreferenceKey = "MusicEnabled",
            SoundEffectsPreferenceKey = "SoundEffectsEnabled",
            VoiceoversPreferenceKey = "VoiceoversEnabled",
            ESRB = """{"Show": true, "CanTap": true, "Url": "", "UseAgeGate": false}""";
    }

    public static class SectionIds
    {
        public const string Advertisements = "ADVERTISEMENTS",
            Audio = "AUDIO",
            AudioMusic = "AUDIO_MUSIC",
            AudioVoiceovers = "AUDIO_VOICEOVERS",
            Credits = "CREDITS",
            HelpAndFaq = "HELP_AND_FAQ",
            HowToPlay = "HOW_TO_PLAY",
            Language = "LANGUAGE",
            MoreCorvel = "MORE_CORVEL",
            PrivacyPolicy = "PRIVACY_POLICY",
            RateThisApp = "RATE_THIS_APP",
            Reset = "RESET",
            SocialNetworking = "SOCIAL_NETWORKING",
            Social = "SOCIAL",
            SocialFacebook = "SOCIAL_FACEBOOK",
            SocialWebsite = "SOCIAL_WEBSITE",
            SocialYoutube = "SOCIAL_YOUTUBE",
            UserAgreement = "USER_AGREEMENT",
            Version = "VERSION";
    }

    [Authored]
    string _ageGateFlowAction = Defaults.AgeGateFlowAction,
        _homeButtonFlowAction = Defaults.HomeButtonFlowAction;

    [Authored]
    string _mobileDataPreferenceKey = Defaults.MobileDataPreferenceKey,
        _musicPreferenceKey = Defaults.MusicPreferenceKey;

    [Authored]
    string _soundEffectsPreferenceKey = Defaults.SoundEffectsPreferenceKey,
        _voiceoversPreferenceKey = Defaults.VoiceoversPreferenceKey;

    [Authored]
    List<SceneObject?> _customButtons = [];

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
    readonly PlatformSpecificUrl _moreAppsUrl = new(),
        _corvelUrl = new();
    readonly LocalizedUrl _privacyPolicyUrl = new(),
        _userAgreementUrl = new();
    string _facebookUrl = "",
        _youtubeUrl = "";
    readonly HashSet<string> _disabledSectionIds = [];

    static SettingsConfiguration() =>
        Statics.OnReset(() =>
        {
            ResetHandler = null;
            CustomDisabledSectionIds.Clear();
        });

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
    public ExternalLogo ESRBLogo { get; private set; } = ParseLogo(Defaults.ESRB)!.Value;
    public bool ShouldUseAgeGate { get; private set; } = true;
    public bool ShowESRB { get; private set; } = true;

    public string Credits => _credits == null ? "" : _credits.Content;
    public IReadOnlyList<KeyValuePair<string, string>> HowToPlay => _help == null ? [] : _help.HowToPlay;
    public string PrivacyPolicyTitle => TitleOf(_privacyPolicy);
    public string PrivacyPolicy => TextOf(_privacyPolicy);
    public string UserAgreementTitle => TitleOf(_userAgreement);
    public string UserAgreement => TextOf(_userAgreement);
    public string HelpAndFaqTitle => TitleOf(_helpAndFaq);
    public string HelpAndFaq => TextOf(_helpAndFaq) + GetMoreFaqUrl();

    public string GetMoreFaqUrl() => _help == null ? "" : _help.HelpAndFaqUrl;

    static string TitleOf(LocalizedTextFileConfiguration? document) => document == null ? "" : document.Title;

    static string TextOf(LocalizedTextFileConfiguration? document) => document == null ? "" : document.Text;

    IEnumerable<DynamicConfiguration> Parts =>
        new DynamicConfiguration?[] { _credits, _help, _privacyPolicy, _userAgreement, _helpAndFaq }.Where(part => part != null)!;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        foreach (var part in Parts)
            part.Updated += InvokeUpdatedEvent;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        foreach (var part in Parts)
            part.Updated -= InvokeUpdatedEvent;
    }

    public override void Load()
    {
        base.Load();
        if (_credits == null)
            (_credits = Create<CreditsConfiguration>()).Updated += InvokeUpdatedEvent;
        if (_help == null)
            (_help = Create<HelpConfiguration>()).Updated += InvokeUpdatedEvent;
        foreach (var part in Parts)
            part.Load();
        (
            UserPreferences.MobileDataEnabledKey,
            UserPreferences.MusicEnabledKey,
            UserPreferences.SoundEffectsEnabledKey,
            UserPreferences.VoiceoversEnabledKey
        ) = (_mobileDataPreferenceKey, _musicPreferenceKey, _soundEffectsPreferenceKey, _voiceoversPreferenceKey);
    }

    protected override void LoadFromJsonFile(JsonFile? document)
    {
        if (document == null)
            return;
        var values = document.Values;
        _disabledSectionIds.Clear();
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
        (_facebookUrl, _youtubeUrl) = (
            values[Keys.FacebookUrl] as string ?? _facebookUrl,
            values[Keys.YoutubeUrl] as string ?? _youtubeUrl
        );
        (ShouldUseAgeGate, ShowESRB) = (values.GetValue(Keys.ShouldUseAgeGate, true), values.GetValue(Keys.ShowESRB, true));
        ESRBLogo = ParseLogo(values[Keys.ESRB] as string ?? Defaults.ESRB) ?? ESRBLogo;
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

    public bool IsSectionEnabled(string? id) =>
        string.IsNullOrEmpty(id) || !_disabledSectionIds.Contains(id) && !CustomDisabledSectionIds.Contains(id);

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
