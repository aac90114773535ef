using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Legal;

/// <summary>Opens a page, with a grown-up's consent.</summary>
public class OpenLinkButtonEffect : CUIButtonEffect
{
    [Authored]
    CUIText? _label;

    public string URL = "";
    public bool UseAgeGate;
    public LinkTag Tag;
    protected readonly Dictionary<string, string> TelemetryParameters = [];

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        if (NetworkReachabilityDialog.EvaluateConnectivity())
            LegalPage.AskFirst(UseAgeGate, OpenURL);
    }

    protected virtual void OpenURL()
    {
        LogTelemetry();
        if (Tag != LinkTag.Undefined)
            LegalRequirementsManager.AddClick(Tag);
        LegalPage.Open(URL);
    }

    protected virtual void LogTelemetry()
    {
        TelemetryParameters["Link"] = _label == null ? "" : _label.Value;
        LegalPopupTelemetry.LogEvent("Link", TelemetryParameters);
    }
}
