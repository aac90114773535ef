using System.Text;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings.Sections;

public class HowToPlaySection : TextSection
{
    ILocalizationService? _heard;

    protected override void RegisterDelegates()
    {
        base.RegisterDelegates();
        _heard = CoreServices.Get<ILocalizationService>();
        if (_heard is not null)
            _heard.LocaleUpdated += OnLocaleUpdated;
    }

    protected override void UnregisterDelegates()
    {
        base.UnregisterDelegates();
        if (_heard is not null)
            _heard.LocaleUpdated -= OnLocaleUpdated;
    }

    void OnLocaleUpdated(Locale locale)
    {
        Initialize(Configuration);
        ShowPendingContent();
    }

    protected override string GetContent(SettingsConfiguration? configuration) =>
        configuration == null ? "" : GetContent(configuration.HowToPlay);

    public static string GetContent(IEnumerable<KeyValuePair<string, string>> howToPlay)
    {
        var text = new StringBuilder();
        foreach (var (questionKey, answerKey) in howToPlay)
        {
            string? question = GetText(questionKey);
            string? answer = GetText(answerKey);
            if (!string.IsNullOrEmpty(question) && !string.IsNullOrEmpty(answer))
            {
                foreach (string line in question.Split('\n'))
                    text.Append("<b>").Append(line).Append("</b>\n");
                text.Append(answer).Append('\n');
            }
            text.Append('\n');
        }
        return text.ToString().Trim('\n');
    }

    static string? GetText(string key) => key.Length == 0 ? null : CUIText.GetLocalizedText(key, null);
}
