/*
 * Decides whether a legal notice is due and remembers what was shown. Initialize has to run first:
 * until then Configuration is null, both ShouldShow checks are false and SaveLastShown does
 * nothing. LegalView asks the check that fits its form of notice and calls SaveLastShown on
 * confirmation, which turns that check off. Link clicks are counted here too, but only in memory.
 */
using Corvel.Analytics;
using Corvel.Localization.Services;
using Corvel.Saving;

namespace Corvel.Legal;

/// <summary>Knows whether parents still have to read the notice.</summary>
public static class LegalRequirementsManager
{
    const string LastShownAppVersion = "LastShownAppVersion";
    const string LastShownConfigKey = "LastShownConfigKey";

    static readonly Dictionary<LinkTag, int> s_clicks = [];

    public static LegalPopupConfiguration? Configuration { get; private set; }

    public static void Initialize()
    {
        Configuration = DataAsset.Create<LegalPopupConfiguration>();
        Configuration.Load();
    }

    static string Saved(string key) => SaveManager.Instance.Load(key, "") ?? "";

    /// <summary>
    /// Callers test Configuration for null before they come here. One of the two texts is enough.
    /// </summary>
    static bool HasMessage => HasLocalizedString(Configuration!.MessageKey) || HasLocalizedString(Configuration.ModernMessageKey);

    /// <summary>The older notice: once for each message.</summary>
    public static bool ShouldShowPopup =>
        Configuration is { Enabled: true } && HasMessage && Saved(LastShownConfigKey) != Configuration.MessageKey;

    /// <summary>The newer one: once for each dated change.</summary>
    public static bool ShouldShowUpdate => Configuration is { Enabled: true } && !HasSeenUpdate && HasMessage && IsUpdateAvailable;

    public static bool HasSeenLegalPrompt => Saved(LastShownAppVersion).Length > 0 || Saved(LastShownConfigKey).Length > 0;
    public static bool HasSeenLegalPromptForThisVersion => Saved(LastShownAppVersion) == App.Version;
    public static bool HasSeenUpdate =>
        Configuration is { } settings && SaveManager.Instance.Load(settings.GetCurrentUpdateSaveKey(), false);
    /// <summary>
    /// Compares midnight of today with the notice date. A date without a time is due from the start
    /// of that day; one with 15:00 is due only from the next day.
    /// </summary>
    public static bool IsUpdateAvailable => Configuration is { } settings && Time.LocalNow.Date >= settings.UpdateNoticeDate;

    /// <summary>
    /// The message key silences the older notice and the update key the newer one. The newer form
    /// writes both, so a switch back to the older form does not repeat a message already confirmed.
    /// </summary>
    public static void SaveLastShown()
    {
        if (Configuration is not { } settings)
            return;
        SaveManager.Instance.Save(LastShownAppVersion, App.Version);
        SaveManager.Instance.Save(LastShownConfigKey, settings.MessageKey);
        if (settings.UseNewPopup)
            SaveManager.Instance.Save(settings.GetCurrentUpdateSaveKey(), true);
    }

    public static int TimesLinkWasClicked(LinkTag tag) => s_clicks.GetValueOrDefault(tag);

    public static void AddClick(LinkTag tag) => s_clicks[tag] = TimesLinkWasClicked(tag) + 1;

    /// <summary>
    /// A text equal to its own key counts as missing.
    /// </summary>
    public static bool HasLocalizedString(string? key) =>
        !string.IsNullOrEmpty(key) && CoreServices.Get<ILocalizationService>()?.GetText(key) is { Length: > 0 } text && text != key;

    public static string? GetLocalizedText(string key, string? defaultText) =>
        CoreServices.Get<ILocalizationService>() is { } service ? service.GetText(key, defaultText) : defaultText;
}

public static class LegalPopupTelemetry
{
    public const string PopupShown = "LegalPopup.PopupShown";
    public const string ConfirmPressed = "LegalPopup.ConfirmPressed";

    public static void LogEvent(string eventName, Dictionary<string, string>? parameters = null) =>
        CorvelTelemetry.LogEvent(eventName, parameters);
}
