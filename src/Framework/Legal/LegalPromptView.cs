/*
 * Shows the legal notice inside a dialog, in one of two forms. LegalView passes the configuration
 * under ConfigKey, and for the older form also an entry under MessageKey. OnViewLoaded first
 * builds the link buttons, then leaves the older form with its plain message or tries to swap that
 * message for a rich text. In the rich form the privacy and terms buttons are hidden again,
 * because the text carries those links itself.
 */
using System.Collections;
using System.Globalization;
using Corvel.Analytics;
using Corvel.Flow;
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Legal;

/// <summary>The notice itself: a message box with links, either below its text or inside it.</summary>
public class LegalPromptView : DialogPromptView
{
    public const string ConfigKey = "LEGAL_CONFIG";
    public const string MessageKey = "LEGAL_PROMPT_TEXT";

    [Authored]
    SceneObject? _linkParent;

    [Authored]
    SceneObject? _linkAnchor;

    [Authored]
    LegalLink? _linkTemplate;

    [Authored]
    CUIImage? _esrbLogo;

    [Authored]
    CUIText? _richText;

    LegalLink? _privacyLink;
    LegalLink? _termsLink;

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        var settings = GetParameter(ConfigKey) as LegalPopupConfiguration;
        if (settings is not null)
        {
            AddLinks(settings.Links);
            _esrbLogo.Live?.Owner.Active = settings.EsrbLogo.Show;
        }
        // Only the presence of the key counts, its value is not read. The older form returns
        // below, before the telemetry and the rich text.
        bool isOlder = parameters?.ContainsKey(MessageKey) == true;
        _richText.Live?.Owner.Active = false;
        if (isOlder || _richText == null)
            return;
        if (LegalRequirementsManager.IsUpdateAvailable && settings is not null)
            CorvelTelemetry.SetUserProperties(
                new Hashtable { ["EULA_NOTICE_DATE"] = settings.UpdateNoticeDate.ToString(CultureInfo.CurrentCulture) }
            );
        // Has to follow AddLinks, which stores the two links that are hidden here.
        ShowRichText();
        CorvelTelemetry.LogEvent("OpenLegalPopup", null, true);
    }

    void AddLinks(IReadOnlyList<PopupItem> items)
    {
        _linkParent.Live?.Active = items.Count > 0;
        if (_linkTemplate == null || _linkAnchor == null)
            return;
        foreach (var item in items)
        {
            var link = Copy(_linkTemplate, _linkAnchor.Transform);
            link.Owner.Active = true;
            link.Setup(item);
            // With two items of the same tag the later one is remembered, and only that one is
            // hidden in the rich form.
            if (item.Tag == LinkTag.PrivacyPolicy)
                _privacyLink = link;
            else if (item.Tag == LinkTag.Eula)
                _termsLink = link;
        }
    }

    /// <summary>Without a text to show the plain message stays.</summary>
    void ShowRichText()
    {
        if (
            GetParameter("MESSAGE") is not { } message
            || LegalRequirementsManager.GetLocalizedText(Convert.ToString(message, CultureInfo.InvariantCulture) ?? "", null)
                is not { Length: > 0 } text
        )
            return;
        MessageText.Live?.Owner.Active = false;
        _richText!.Owner.Active = true;
        _richText.SetValue(text);
        foreach (var link in (LegalLink?[])[_privacyLink, _termsLink])
            link.Live?.Owner.Active = false; // they stand in the text
        if (_linkAnchor.Live?.GetInChildren<LegalLink>() is null)
            _linkParent.Live?.Active = false;
    }

    /// <summary>
    /// LegalView looks for this action when the dialog closes, to tell the user's own close from a
    /// change of flow.
    /// </summary>
    public override void OnCloseButtonReleased(ICUIButton button) => FlowManager.Present?.TriggerAction(LegalView.CloseActionKey);
}
