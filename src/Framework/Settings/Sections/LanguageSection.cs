/*
 * Fills a toggle group with one copied button per supported locale and keeps it in step with the
 * localization service. A pick by the user goes from the toggle group to SetLocale, which changes
 * the service. A change in the service comes back through OnLocaleUpdated, which marks the
 * matching button. The buttons are rebuilt on enabling and on a new configuration while active.
 */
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
        // Built before the base call registers the delegates, so marking the current language on
        // enabling isn't taken for a pick by the user.
        BuildButtons();
        base.OnEnabled();
    }

    protected override void RegisterDelegates()
    {
        // Kept so that unregistering reaches the same service instance that was subscribed to.
        _heard = CoreServices.Get<ILocalizationService>();
        _heard?.LocaleUpdated += OnLocaleUpdated;
        _toggleGroup.Live?.ActiveToggleChanged += OnActiveToggleChanged;
    }

    protected override void UnregisterDelegates()
    {
        _heard?.LocaleUpdated -= OnLocaleUpdated;
        _toggleGroup.Live?.ActiveToggleChanged -= OnActiveToggleChanged;
    }

    protected override void Initialize(SettingsConfiguration? configuration)
    {
        // An inactive row can skip this, since OnEnabled builds the buttons anyway.
        if (IsActiveAndEnabled)
            BuildButtons();
    }

    void BuildButtons()
    {
        foreach (var button in _buttons)
        {
            // Taken out of the group before destruction, so the group doesn't hold on to a dead
            // toggle.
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
            // With en-US, en-GB and fr-FR supported, both English locales count 2 and are named by
            // region, while French counts 1 and is named by language alone.
            bool isQualified = supported.Count(other => other is not null && other.Language == locale.Language) > 1;
            string? name = LanguageData.GetEndonym(locale, isQualified);
            made.Name = locale.ID;
            made.Active = true;
            button.Locale = locale;
            // A language without a known name still gets its button, with empty text.
            button.Text = name ?? "";
            button.ConfigureTelemetry(name ?? "");
            _toggleGroup.AddToggle(button);
            _buttons.Add(button);
        }
        if (service.Locale is { } current)
            Mark(_buttons, current);
    }

    /// <summary>
    /// Language, region and script must all agree. If no button matches, the present selection
    /// stays as it is.
    /// </summary>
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
        VoiceoverManager.Present?.ClearCached();
    }

    /// <summary>
    /// Stores the locale both as the current and as the preferred one. The ID check ends the round
    /// trip: if marking a button after a locale change raises the toggle event again, the locale is
    /// already set and nothing more happens.
    /// </summary>
    public static void SetLocale(Locale locale)
    {
        ArgumentNullException.ThrowIfNull(locale);
        if (CoreServices.Get<ILocalizationService>() is not { } service || service.Locale?.ID == locale.ID)
            return;
        service.Locale = locale;
        service.PreferredLocale = locale;
    }
}
