/*
 * Turns a click on the rich text into the opening of a legal page. The link id under the pointer
 * is matched with the TextKey of the configured links.
 */
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Legal;

/// <summary>Opens the links inside the notice's text.</summary>
public class LinkHandler : Component, IClicked
{
    [Authored(Find = FindIn.Self)]
    CUIText? _richText;

    [Authored]
    string _localizationKey = "";

    /// <summary>Otherwise pages open outside the game.</summary>
    [Authored]
    bool _useWebView = true;

    protected override void OnWake()
    {
        if (_localizationKey.Length > 0)
            _richText.Live?.SetLocalizationKey(_localizationKey);
    }

    public void OnClicked(PointerEvent e)
    {
        // The connection is checked first, so this also happens for clicks that hit no link. Among
        // links with the same TextKey the first one wins.
        if (
            !NetworkReachabilityDialog.EvaluateConnectivity()
            || _richText == null
            || LegalRequirementsManager.Configuration is not { } settings
            || _richText.LinkAt(e.Position, e.Camera) is not { } id
            || settings.Links.Where(link => link.TextKey == id).ToArray() is not [var item, ..]
        )
            return;
        OpenLink(item, settings.LinksUseAgeGate);
        // Logged as soon as Open returns, whereas the click is counted in the callback handed to
        // Open.
        LegalPopupTelemetry.LogEvent("Link", new() { ["Link"] = item.Tag.ToString() });
    }

    void OpenLink(PopupItem item, bool useAgeGate) =>
        LegalPage.Open(item.UrlMap.Url, useAgeGate, () => LegalRequirementsManager.AddClick(item.Tag), _useWebView);
}
