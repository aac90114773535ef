using Corvel.UI;

namespace Corvel.Legal;

/// <summary>The sign of the board that rates games by age, when it may be tapped.</summary>
public class ESRBButtonEffect : OpenLinkButtonEffect
{
    protected override void OnButtonPressed(ICUIButton button)
    {
        if (LegalRequirementsManager.Configuration is not { EsrbLogo: { CanTap: true } logo })
            return;
        URL = logo.Url ?? "";
        UseAgeGate = logo.UseAgeGate;
        base.OnButtonPressed(button);
    }

    protected override void LogTelemetry()
    {
        TelemetryParameters["Logo"] = "ESRB";
        LegalPopupTelemetry.LogEvent("Logo", TelemetryParameters);
    }
}
