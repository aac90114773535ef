using System.Collections;
using System.Globalization;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Localization;
using Corvel.Settings.Configurations;

namespace Corvel.Legal;

public enum LinkTag
{
    Undefined,
    PrivacyPolicy,
    Eula,
}

/// <summary>A page that the notice names. Its text key also marks its place inside the notice's text.</summary>
public readonly struct PopupItem(Hashtable content)
{
    public readonly string TextKey = content.GetValue("Text", "");
    public readonly bool UseAgeGate = content.GetValue("UseAgeGate", true);
    public readonly LinkTag Tag = content.GetValue("LinkTag", LinkTag.Undefined);
    public readonly LocalizedUrl UrlMap = content["URL"] is Hashtable addresses ? new LocalizedUrl(addresses) : new LocalizedUrl();
}

/// <summary>What the notice for parents says, and since when.</summary>
public class LegalPopupConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string Enabled = "Enabled";
        public const string TitleKey = "TitleKey";
        public const string MessageKey = "MessageKey";
        public const string ModernMessageKey = "ModernMessageKey";
        public const string ShowCloseButton = "ShowCloseButton";
        public const string ESRB = "ESRB";
        public const string Links = "Links";
        public const string UseAgeGate = "UseAgeGate";
        public const string LinksUseAgeGate = "LinksUseAgeGate";
        public const string UseNewPopup = "UseNewPopup";
        public const string Update = "Update";
        public const string NoticeDate = "NoticeDate";
        public const string UpdateMessageKey = "UpdateMessageKey";
    }

    public static class Defaults
    {
        public const string ModernMessageKey = "LEGAL_POPUP_FIRST_MESSAGE";
        public const string ESRB = """{"Show": true, "CanTap": true, "Url": "", "UseAgeGate": true}""";
    }

    public override string Key => "LegalPopup";
    public bool Enabled { get; private set; }
    public string TitleKey { get; private set; } = "";
    public string MessageKey { get; private set; } = "";
    public string ModernMessageKey { get; private set; } = "";
    public bool ShowCloseButton { get; private set; }
    public ExternalLogo EsrbLogo { get; private set; }
    public IReadOnlyList<PopupItem> Links { get; private set; } = [];
    public bool UseAgeGate { get; private set; }
    public bool LinksUseAgeGate { get; private set; }

    /// <summary>The notice is shown once for each dated change, not once for each message.</summary>
    public bool UseNewPopup { get; private set; }
    public Hashtable Update { get; private set; } = [];

    protected override void LoadFromJsonFile(JsonFile? jsonFile)
    {
        if (!ContainsContent(jsonFile))
            return;
        var values = jsonFile!.Values;
        Enabled = values.GetValue(Keys.Enabled, false);
        TitleKey = values.GetValue(Keys.TitleKey, "");
        MessageKey = values.GetValue(Keys.MessageKey, "");
        ModernMessageKey = values.GetValue(Keys.ModernMessageKey, Defaults.ModernMessageKey);
        ShowCloseButton = values.GetValue(Keys.ShowCloseButton, false);
        EsrbLogo = SettingsConfiguration.ParseLogo(values[Keys.ESRB] as string ?? Defaults.ESRB) ?? EsrbLogo;
        Links = values[Keys.Links] is IList links ? [.. links.OfType<Hashtable>().Select(link => new PopupItem(link))] : [];
        UseAgeGate = values.GetValue(Keys.UseAgeGate, true);
        LinksUseAgeGate = values.GetValue(Keys.LinksUseAgeGate, true);
        UseNewPopup = values.GetValue(Keys.UseNewPopup, false);
        Update = values[Keys.Update] as Hashtable ?? [];
    }

    string? NoticeDate => Update[Keys.NoticeDate] as string;

    /// <summary>Without a date, or with one that nobody can read, the notice is due.</summary>
    public DateTime UpdateNoticeDate =>
        NoticeDate is not { } text ? Time.LocalNow.AddDays(-1)
        : DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date
        : DateTime.MinValue;

    public string? GetUpdateMessageKey() => Update[Keys.UpdateMessageKey] as string;

    public string GetCurrentUpdateSaveKey() => NoticeDate is { } date ? "Update-" + date : "";
}
