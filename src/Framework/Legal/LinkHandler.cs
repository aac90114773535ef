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
            _richText == null
            || LegalRequirementsManager.Configuration is not { } settings
            || _richText.LinkAt(e.Position, e.Camera) is not { } id
        )
            return;
        if (
            settings.Links.Where(link => link.TextKey == id).ToArray() is not [var item, ..]
            || !NetworkReachabilityDialog.EvaluateConnectivity()
        )
            return;
        LegalPage.AskFirst(settings.LinksUseAgeGate, () =>
        {
            LegalRequirementsManager.AddClick(item.Tag);
            LegalPage.Open(item.UrlMap.Url);
        });
        LegalPopupTelemetry.LogEvent("Link", new() { ["Link"] = item.Tag.ToString() });
    }
}
