/*
 * Holds a row's long text back until it is needed. Initialize asks the subclass for the text and
 * keeps it as pending, and the start of opening hands it to the display. When the display finishes
 * its layout, a flag makes the next frame refit the open row.
 */
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings.Sections;

/// <summary>A row that opens a long text. The text is only made ready when the row opens.</summary>
public abstract class TextSection : SettingsSection
{
    [Authored]
    CUITextContent? _contentDisplay;

    /// <summary>
    /// Null means nothing is waiting; an empty string is still content and clears the display.
    /// </summary>
    string? _pendingContent;
    bool _isConstraintsUpdateRequested;
    ILocalizationService? _heard;

    protected abstract string GetContent(SettingsConfiguration? configuration);

    protected override void Initialize(SettingsConfiguration? configuration) => _pendingContent = GetContent(configuration);

    protected static string? GetText(string key) => key.Length == 0 ? null : CUIText.GetLocalizedText(key, null);

    /// <summary>
    /// Text already shown is in the old language, so it is fetched and displayed again without
    /// waiting for the row to open.
    /// </summary>
    void OnLocaleUpdated(Locale locale)
    {
        Initialize(Configuration);
        ShowPendingContent();
    }

    protected override void RegisterDelegates()
    {
        _heard = CoreServices.Get<ILocalizationService>();
        _heard?.LocaleUpdated += OnLocaleUpdated;
        _expandable.Live?.OpenStarted += ShowPendingContent;
        _contentDisplay.Live?.LayoutCompleted += OnLayoutCompleted;
    }

    protected override void UnregisterDelegates()
    {
        _heard?.LocaleUpdated -= OnLocaleUpdated;
        _expandable.Live?.OpenStarted -= ShowPendingContent;
        _contentDisplay.Live?.LayoutCompleted -= OnLayoutCompleted;
    }

    protected void ShowPendingContent()
    {
        if (_pendingContent is not null && _contentDisplay != null)
            _contentDisplay.SetContent(_pendingContent);
        // Cleared so that opening the row again doesn't lay out the same text twice.
        _pendingContent = null;
    }

    /// <summary>An open row fits its text.</summary>
    void OnLayoutCompleted() => _isConstraintsUpdateRequested = true;

    protected override void OnFrame()
    {
        if (!_isConstraintsUpdateRequested)
            return;
        // Several completed layouts before a frame lead to a single update, and a closed row drops
        // the request.
        _isConstraintsUpdateRequested = false;
        if (_expandable is { IsOpen: true })
            _expandable.UpdateConstraints();
    }
}
