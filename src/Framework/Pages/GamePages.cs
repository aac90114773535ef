using Corvel.Settings;
using Corvel.UI;

namespace Corvel.WebViews;

/// <summary>Pages that come with the game. Their texts stand in the settings' documents and in the language documents.</summary>
public static class GamePages
{
    public const string Address = "app:page/";
    public const string PrivacyPolicy = Address + "privacy";
    public const string UserAgreement = Address + "terms";
    public const string HelpAndFaq = Address + "help";
    public const string Thanks = Address + "thanks";
    public const string Unopened = Address + "unopened";

    public static bool Has(string? address) => Find(address) is not null;

    /// <summary>Whatever an address adds behind a question mark is for servers.</summary>
    public static (string Title, string Text)? Find(string? address)
    {
        var settings = SettingsInitializer.Configuration;
        return address?.Split('?')[0] switch
        {
            PrivacyPolicy when settings != null => (settings.PrivacyPolicyTitle, settings.PrivacyPolicy),
            UserAgreement when settings != null => (settings.UserAgreementTitle, settings.UserAgreement),
            HelpAndFaq when settings != null => (settings.HelpAndFaqTitle, settings.HelpAndFaq),
            Thanks => (Localized("RATE_THIS_APP_THANKS_TITLE"), Localized("RATE_THIS_APP_THANKS")),
            Unopened => ("", Localized("PAGE_UNOPENED")),
            _ => null,
        };
    }

    internal static string Localized(string key) => CUIText.GetLocalizedText(key, key) ?? key;
}
