using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.Settings.Configurations;
using Corvel.UI;
using Corvel.Voiceovers;

namespace Corvel.Settings.Sections;

/// <summary>One button for each language of the game. The one that a parent picks is kept.</summary>
public class LanguageSection : SettingsSection
{
    [Authored]
    CUIToggleGroup? _toggleGroup;

    [Authored]
    LanguageToggleButton? _buttonTemplate;

    readonly List<LanguageToggleButton> _buttons = [];
    ILocalizationService? _heard;

    protected override void OnEnabled()
    {
        BuildButtons();
        base.OnEnabled();
    }

    protected override void RegisterDelegates()
    {
        _heard = CoreServices.Get<ILocalizationService>();
        if (_heard is not null)
            _heard.LocaleUpdated += OnLocaleUpdated;
        if (_toggleGroup != null)
            _toggleGroup.ActiveToggleChanged += OnActiveToggleChanged;
    }

    protected override void UnregisterDelegates()
    {
        if (_heard is not null)
            _heard.LocaleUpdated -= OnLocaleUpdated;
        if (_toggleGroup != null)
            _toggleGroup.ActiveToggleChanged -= OnActiveToggleChanged;
    }

    protected override void Initialize(SettingsConfiguration? configuration)
    {
        if (IsActiveAndEnabled)
            BuildButtons();
    }

    void BuildButtons()
    {
        foreach (var button in _buttons)
        {
            _toggleGroup.Live?.RemoveToggle(button);
            Destroy(button.Owner);
        }
        _buttons.Clear();
        if (
            _toggleGroup == null
            || _buttonTemplate == null
            || CoreServices.Get<ILocalizationService>() is not { SupportedLocales: { } supported } service
        )
            return;
        foreach (var locale in supported)
        {
            if (
                locale is null
                || Copy(_buttonTemplate.Owner, _toggleGroup.Transform) is not { } made
                || made.Get<LanguageToggleButton>() is not { } button
            )
                continue;
            bool isQualified = supported.Count(other => other is not null && other.Language == locale.Language) > 1;
            string? name = LanguageData.GetEndonym(locale, isQualified);
            made.Name = locale.ID;
            made.Active = true;
            button.Locale = locale;
            button.Text = name ?? "";
            button.ConfigureTelemetry(name ?? "");
            _toggleGroup.AddToggle(button);
            _buttons.Add(button);
        }
        if (service.Locale is { } current)
            Mark(_buttons, current);
    }

    public static void Mark(List<LanguageToggleButton> buttons, Locale locale)
    {
        ArgumentNullException.ThrowIfNull(buttons);
        ArgumentNullException.ThrowIfNull(locale);
        var match = buttons.Find(button =>
            button.Locale is { } own && own.Language == locale.Language && own.Region == locale.Region && own.Script == locale.Script
        );
        if (match is null)
            return;
        match.IsOn = true;
        foreach (var button in buttons)
            if (!ReferenceEquals(button, match))
                button.IsOn = false; // those in a closed row don't know their group yet
    }

    void OnLocaleUpdated(Locale locale) => Mark(_buttons, locale);

    void OnActiveToggleChanged(WidgetToggle? toggle)
    {
        if (toggle is LanguageToggleButton { Locale: { } locale })
            SetLocale(locale);
        if (!VoiceoverManager.IsInstanceNull)
            VoiceoverManager.Instance.ClearCached();
    }

    public static void SetLocale(Locale locale)
    {
        ArgumentNullException.ThrowIfNull(locale);
        if (CoreServices.Get<ILocalizationService>() is not { } service || service.Locale?.ID == locale.ID)
            return;
        service.Locale = locale;
        service.PreferredLocale = locale;
    }
}

public class LanguageToggleButton : CUIToggleButton
{
    Locale? _locale;

    public Locale? Locale
    {
        get => _locale;
        set
        {
            _locale = value ?? throw new ArgumentNullException("locale");
            if (CoreServices.Get<ILocalizationService>()?.GetFont(value, Font)?.Font is { } font)
                Font = font;
        }
    }

    public void ConfigureTelemetry(string languageName)
    {
        if (Get<TelemetryButtonEffect>() is { } effect)
            effect.Parameters["Localization"] = languageName;
    }
}

/// <summary>Where each language's own name is found.</summary>
public static class LanguageData
{
    const string NamePrefix = "LANGUAGE_NAME_";
    static readonly Dictionary<string, string> s_keys =
        "af ar be bg ca cs da de el en es et eu fi fo fr he hi hr hu id is it ja ko lt lv ms nb nl pl pt ro ru sk sl sr sv th tl tr uk vi zh"
            .Split(' ')
            .Select(tag => (tag, NamePrefix + tag.ToUpperInvariant()))
            .Concat([
                ("en-GB", "LANGUAGE_EN_GB"),
                ("en-US", "LANGUAGE_EN_US"),
                ("es-419", "LANGUAGE_ES_LA"),
                ("fr-FR", "LANGUAGE_FR_EU"),
                ("fr-CA", "LANGUAGE_FR_CA"),
                ("pt-BR", NamePrefix + "PT"),
                ("zh-Hans", NamePrefix + "ZH"),
                ("zh-Hant", NamePrefix + "ZH_HANT"),
            ])
            .ToDictionary(row => row.Item1, row => row.Item2, StringComparer.OrdinalIgnoreCase);

    /// <summary>The region counts only where the game has several kinds of one language.</summary>
    public static string? GetEndonym(Locale locale, bool qualified)
    {
        ArgumentNullException.ThrowIfNull(locale);
        string? tag = qualified ? locale.ID : locale.Language.GetTag();
        return tag is not null && s_keys.TryGetValue(tag, out string? key) ? CoreServices.Get<ILocalizationService>()?.GetText(key) : null;
    }
}
