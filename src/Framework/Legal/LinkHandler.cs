using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Legal;

/// <summary>Opens the links inside the notice's text.</summary>
public class LinkHandler : Component, IClicked
{
    [Authored(Find = FindIn.Self)]
    CUIText? _richText;

    public void OnClicked(PointerEvent e)
    {
        if (
            !NetworkReachabilityDialog.EvaluateConnectivity()
            || _richText == null
            || LegalRequirementsManager.Configuration is not { } settings
            || _richText.LinkAt(e.Position, e.Camera) is not { } id
            || settings.Links.Where(link => link.TextKey == id).ToArray() is not [var item, ..]
        )
            return;
        OpenLink(item, settings.LinksUseAgeGate);
        LegalPopupTelemetry.LogEvent("Link", new() { ["Link"] = item.Tag.ToString() });
    }

    static void OpenLink(PopupItem item, bool useAgeGate) =>
        LegalPage.Open(item.UrlMap.Url, useAgeGate, () => LegalRequirementsManager.AddClick(item.Tag));
}
