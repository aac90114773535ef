/*
 * Shows a text by key or by value and adapts it to the current locale. OnEnabled and a new key
 * both subscribe to LocaleUpdated and then run UpdateLocalization, which sets the text, the style
 * and the font. Each text passes through SetValue, which settles the break marks and may ask for a
 * line break pass in OnLateFrame.
 */
using System.Globalization;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;

namespace Corvel.UI;

/// <summary>
/// A canvas text in the player's language, or a fixed one. Authors mark with U+200B where a line may end: languages without
/// spaces break there by their own rules, all others show a space.
/// </summary>
public class CUIText : WidgetText, ICUIElement
{
    static readonly List<string> s_cjkLanguageCodes = ["zh", "ja", "ko"];
    static readonly List<string> s_languagesThatDontUseSpaces = ["zh", "zh-Hant"];
    const string Space = " ";
    const string s_zeroWidthSpace = "\u200B";

    [Authored]
    string _localizationKey = "";

    [Authored]
    bool _isUppercase;

    /// <summary>
    /// The style as chosen, kept apart because Style itself is forced to Normal for Chinese,
    /// Japanese and Korean.
    /// </summary>
    FontStyle _fontStyle;
    string _defaultValue = "";
    /// <summary>
    /// The font in use before a substitute took its place; null until the first substitution.
    /// </summary>
    Font? _previousFont;
    bool _requiresReformating;
    /// <summary>
    /// The service actually subscribed to, so that the handler is removed from that one even if
    /// CoreServices later returns another.
    /// </summary>
    ILocalizationService? _heard;

    public bool IsLocalized => !string.IsNullOrEmpty(_localizationKey);
    public string Value
    {
        get => Text;
        set => SetValue(value);
    }
    public FontStyle FontStyle
    {
        get => Style;
        set => SetStyle(value);
    }
    public string LocalizationKey
    {
        get => _localizationKey;
        set => SetLocalizationKey(value);
    }

    protected override void OnWake()
    {
        _fontStyle = Style;
        _defaultValue = Text;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Subscribe();
        UpdateLocalization();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Unsubscribe();
    }

    protected override void OnDestroyed() => Unsubscribe();

    void Subscribe()
    {
        // Makes repeated calls harmless: the handler is never attached twice.
        Unsubscribe();
        if (!IsLocalized || !IsActiveAndEnabled || CoreServices.Get<ILocalizationService>() is not { } service)
            return;
        service.LocaleUpdated += OnLocaleUpdated;
        _heard = service;
    }

    void Unsubscribe()
    {
        _heard?.LocaleUpdated -= OnLocaleUpdated;
        _heard = null;
    }

    public void OnLocaleUpdated(Locale locale) => UpdateLocalization();

    public void SetValue(string? value)
    {
        if (!string.IsNullOrEmpty(value))
        {
            if (_isUppercase)
                value = value.ToUpper(CultureInfo.CurrentCulture);
            // Without a service or a locale, spaces are assumed.
            bool hasSpaces =
                CoreServices.Get<ILocalizationService>()?.Locale is not { } locale || !s_languagesThatDontUseSpaces.Contains(locale.ID);
            // A mark between "a" and "b" gives "a b" with spaces and "ab" without.
            value = value.Replace(s_zeroWidthSpace, hasSpaces ? Space : "");
            // Only ever raises the flag; OnLateFrame lowers it, so several changes in one frame
            // cost one pass.
            _requiresReformating |= !hasSpaces;
        }
        Text = value ?? "";
    }

    public void SetLocalizationKey(string key)
    {
        _localizationKey = key;
        Subscribe();
        UpdateLocalization();
    }

    public void SetStyle(FontStyle style)
    {
        if (style != Style)
            _fontStyle = Style = style;
    }

    public static string? GetLocalizedText(string key, string? defaultValue) =>
        CoreServices.Get<ILocalizationService>() is { } service ? service.GetText(key, defaultValue) : defaultValue;

    void UpdateLocalization()
    {
        if (!App.IsRunning)
            return;
        // Getting the key itself back counts as no translation and brings the authored text. An
        // empty or missing result leaves the current text alone.
        if (IsLocalized && GetLocalizedText(_localizationKey, null) is { Length: > 0 } text)
            SetValue(text == _localizationKey ? _defaultValue : text);
        if (CoreServices.Get<ILocalizationService>() is not { } service)
            return;
        var locale = service.Locale;
        Style = s_cjkLanguageCodes.Contains(locale?.Language.GetTag() ?? "") ? FontStyle.Normal : _fontStyle;
        // Goes back to the font from before the substitution, so that the lookup starts from it
        // and not from the last locale's substitute.
        if (_previousFont != null)
            Font = _previousFont;
        var shown = Font ?? Engine.Font.Default;
        if (locale is null || service.GetFont(locale, shown)?.Font is not { } substitute || ReferenceEquals(substitute, shown))
            return;
        _previousFont = shown;
        Font = substitute;
    }

    protected override void OnLateFrame()
    {
        if (!_requiresReformating)
            return;
        // Lowered before the call, so that a request raised during formatting survives to the next
        // frame.
        _requiresReformating = false;
        TextLineBreakFormatter.FormatText(this);
    }
}
