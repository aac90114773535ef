/*
 * Gives the exit event of the news pop-up its name.
 */
namespace Corvel.QZB.Telemetry.Popups;

public sealed class ExitWhatsHotPopupEvent : ExitPopupEvent
{
    public override string PopupEventName => "CloseWhatsHotPopup";
}
