/*
 * Logs ConfirmPressed, without parameters, each time its button is released.
 */
using Corvel.UI;

namespace Corvel.Legal;

public class TelemetryEventButtonEffect : CUIButtonEffect
{
    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        LegalPopupTelemetry.LogEvent(LegalPopupTelemetry.ConfirmPressed);
    }
}
