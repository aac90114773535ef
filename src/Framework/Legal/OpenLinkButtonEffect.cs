/*
 * Opens URL through LegalPage when its button is pressed and the connection check passes. Logging
 * and counting sit in the callback, so they happen only when LegalPage calls it.
 */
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
            OpenURL();
    }

    protected virtual void OpenURL() => LegalPage.Open(URL, UseAgeGate, () =>
        {
            LogTelemetry();
            // Undefined links are logged but not counted.
            if (Tag != LinkTag.Undefined)
                LegalRequirementsManager.AddClick(Tag);
        });

    protected virtual void LogTelemetry()
    {
        // The same dictionary serves every press, and the label is read anew each time.
        TelemetryParameters["Link"] = _label == null ? "" : _label.Value;
        LegalPopupTelemetry.LogEvent("Link", TelemetryParameters);
    }
}
